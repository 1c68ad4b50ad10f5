/*
 * Keeps scheduled notifications in memory and writes each to the log once its time has come. The
 * first Schedule starts a routine that looks through the list every second; it has no end of its
 * own, so later calls only add to the list.
 */
#include "services/platform/PhoneNotifications.h"

#include "framework/core/ServiceLocator.h"
#include "services/platform/LocalPlatform.h"

#include <fmt/format.h>

namespace Tessane {

namespace {

Routine EachSecond(std::function<void()> action) {
    while (true) {
        co_await RealSeconds(1);
        action();
    }
}

}  // namespace

// A line of the log needs no channel, and cannot be taken back.
void PhoneNotifications::RegisterChannel(const Channel&) {}
void PhoneNotifications::CancelAllDisplayed() {}

void PhoneNotifications::Schedule(Notification notification) {
    _scheduled.push_back(std::move(notification));
    if (!_watch.IsRunning()) Run(_watch, EachSecond([this] { ShowWhatIsDue(); }));
}

void PhoneNotifications::CancelAllScheduled() { _scheduled.clear(); }

std::string PhoneNotifications::OpenedBy() const { return LocalPlatform::Load()->OpenedByNotification; }

void PhoneNotifications::ShowWhatIsDue() {
    const std::int64_t now = Services::Core()->UnixTimeProvider.GetUnixTimeSeconds();
    // One time serves both passes below. With a second reading, a notification falling due in
    // between would be erased without having been shown.
    const auto isDue = [now](const Notification& one) { return one.FireTime.time_since_epoch().count() <= now; };
    for (const Notification& one : _scheduled)
        if (isDue(one)) Services::Log("PHONE_NOTIFICATION").Info(fmt::format("{}: {}", one.Title, one.Text));
    std::erase_if(_scheduled, isDue);
}

}  // namespace Tessane
