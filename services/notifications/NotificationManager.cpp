/*
 * Keeps a stored list of due notifications and brings the phone into line with it. Schedule and
 * CancelScheduledNotification change the entry of one type in local storage and start a timer of
 * one second. When it ends, or earlier if the game is left, HandOver has PlanSchedule sort the
 * list, stores what is kept, clears the phone's schedule and sends the planned entries.
 */
#include "services/notifications/NotificationManager.h"

#include "framework/core/ServiceLocator.h"
#include "framework/ui/ILocalization.h"
#include "game/runtime/LocalDataManager.h"
#include "services/notifications/ScheduleRules.h"

#include <algorithm>

namespace Velmora {

namespace {

using Stored = LocalDataManager::Notifications;

DateTime In(std::int64_t seconds) {
    return DateTime(std::chrono::seconds(Services::Core()->UnixTimeProvider.GetUnixTimeSeconds() + seconds));
}

// Without a localization the tag itself becomes the text.
std::string Translate(const std::string& tag) {
    const ILocalization* texts = FindLocalization();
    return texts ? texts->Translate(tag) : tag;
}

ServiceHandle<LocalDataManager> Storage(const ILogger& logger) {
    const auto storage = Services::Core()->TryGetService<LocalDataManager>();
    if (!storage) logger.Error("storage is null");
    return storage;
}

std::vector<NotificationData> EntriesOf(const LocalDataManager& storage) {
    std::vector<NotificationData> entries;
    if (const auto& stored = storage.ScheduledNotifications.Get())
        for (const Json::Map& one : *stored) entries.push_back(NotificationData::From(one));
    return entries;
}

}  // namespace

// The member initializers of _tokenHandler and _appStartNotificationId use _backEnd, so it must
// stay declared before them.
NotificationManager::NotificationManager(const NotificationsSettings& settings) : _backEnd(settings) {
    ServiceLocator& core = *Services::Core();
    core.AddService(&_tokenHandler);
    // This event tells of gaining focus, hence the negation; the pause event's flag already means
    // leaving.
    Listen(core.ApplicationController.FocusEvent, [this](bool hasFocus) { OnForegroundChanged(!hasFocus); });
    Listen(core.ApplicationController.PauseEvent, &NotificationManager::OnForegroundChanged);
    Listen(core.ApplicationController.QuitEvent, [this] { OnForegroundChanged(/*isLeaving=*/true); });
    core.AddService(this);
    core.AddService<INotificationScheduler>(this);
    _logger.Info("app started with notification: " + _appStartNotificationId);
}

void NotificationManager::Initialize(Definitions definitions) {
    _logger.Info("initializing with game notification implementation");
    _definitions = std::move(definitions);
}

// Returns null for an unknown type. The projection reaches through the unique_ptr, because
// std::invoke dereferences it.
LocalNotification* NotificationManager::Find(const std::string& type) const {
    const auto definition = std::ranges::find(_definitions, type, &LocalNotification::Type);
    return definition == _definitions.end() ? nullptr : definition->get();
}

// ---- The stored schedule

void NotificationManager::Schedule(const std::string& type, std::int64_t delaySeconds) {
    // Comes first, so the hand-over happens even if the code below returns early. It reads the
    // storage only when it runs, and so sees the change made here.
    RescheduleAll();
    const auto storage = Storage(_logger);
    // With local notifications switched off, a former entry stays as it is.
    if (!storage || !storage->UseLocalNotifications.Get()) return;
    const LocalNotification* definition = Find(type);
    if (!definition || delaySeconds < 1) return Replace(type, std::nullopt);
    // The entry is due one second after the delay: Schedule(type, 60) at time 1000 gives 1061. The
    // texts are translated now, so a later change of language does not reach them until the type
    // is scheduled again.
    Replace(type, NotificationData{
                      .FireDate = In(delaySeconds + 1),
                      .IncreaseBadge = DeviceInfo::Platform != Platform::Android && definition->BadgeNumberIncrease(),
                      .Message = Translate(definition->MessageTag()),
                      .Title = Translate(definition->TitleTag()),
                      .Type = type});
}

// Unlike Schedule, this removes the entry even while local notifications are switched off.
void NotificationManager::CancelScheduledNotification(const std::string& type) {
    RescheduleAll();
    Replace(type, std::nullopt);
}

void NotificationManager::Replace(const std::string& type, const std::optional<NotificationData>& entry) {
    const auto storage = Storage(_logger);
    // A removal has nothing to do if no list is stored, so it leaves the storage untouched.
    if (!storage || (!entry && !storage->ScheduledNotifications.Get())) return;
    storage->ScheduledNotifications.Modify([&](Stored& stored) {
        // Erasing before adding keeps at most one entry per type, with the newest at the end.
        std::erase_if(stored, [&](const Json::Map& one) { return NotificationData::IsOfType(one, type); });
        if (entry) stored.push_back(entry->ToStored());
    });
}

// Refresh is expected to call back into Schedule or CancelScheduledNotification, as
// EnergyFullNotification does. An unknown type is ignored.
void NotificationManager::Reschedule(const std::string& type) {
    if (LocalNotification* definition = Find(type)) definition->Refresh();
}

bool NotificationManager::HasScheduledNotification(const std::string& type) const {
    const auto storage = Storage(_logger);
    if (!storage) return false;
    const auto entries = EntriesOf(*storage);
    const auto entry = std::ranges::find(entries, type, &NotificationData::Type);
    // An entry that is already due can still be stored until the next hand-over, so its presence
    // alone is not enough.
    return entry != entries.end() && entry->FireDate > In(0);
}

// ---- The phone

void NotificationManager::RescheduleAll() {
    Run(_pendingHandOver, AfterRealSeconds(1, [this] { HandOver(); }));
}

void NotificationManager::ForceScheduleDelayedNotifications() {
    if (_pendingHandOver.IsRunning()) HandOver();
}

void NotificationManager::HandOver() {
    // Stops the timer when the hand-over is forced, so that it does not follow a second time.
    _pendingHandOver.Stop();
    const auto storage = Storage(_logger);
    if (!storage) return;
    NotificationSwitches switches{storage->AskedForNotifications.Get(), storage->UseLocalNotifications.Get()};
    // If the player's choice of types was never stored, EnabledTypes keeps its initial state, and
    // PlanSchedule also gets the types that are on by default.
    if (const auto& types = storage->EnabledNotificationTypes.Get()) switches.EnabledTypes = *types;
    for (const auto& definition : _definitions)
        if (definition->InitiallyEnabled()) switches.EnabledByDefault.push_back(definition->Type());
    const SchedulePlan plan = PlanSchedule(EntriesOf(*storage), In(0), switches);

    Stored kept;
    for (const NotificationData& one : plan.Kept) kept.push_back(one.ToStored());
    // Writes back just the entries the plan keeps, but does not create a list where none was
    // stored.
    if (storage->ScheduledNotifications.Get()) storage->ScheduledNotifications.Set(std::move(kept));

    _logger.Info("cancel all scheduled notifications");
    // Must come before the sending: the plan is sent as a whole and without ids, so entries from
    // an earlier hand-over would otherwise appear twice.
    _backEnd.CancelAll();
    for (const NotificationData& one : plan.Sent) {
        _logger.Info("send notification:\n" + one.ToString());
        _backEnd.SendNotification(one);
    }
    for (const NotificationData& one : plan.Disabled)
        _logger.Info("send notification skipped, notification disabled: " + one.Type);
}

// Skips the player's switches and the storage, and adds no extra second to the delay.
void NotificationManager::ScheduleTestNotification(const std::string& title, const std::string& message,
                                                   std::int64_t delaySeconds, int badgeNumber) {
    _backEnd.SendNotification(
        {.BadgeNumber = badgeNumber, .FireDate = In(delaySeconds), .Message = message, .Title = title});
}

void NotificationManager::OnForegroundChanged(bool isLeaving) {
    _logger.Info("Setting App icon Badge to: 0");
    _logger.Info("cancel all delivered notifications");
    _backEnd.CancelAllDeliveredNotifications();  // the badge goes with them
    // The game may be suspended before the second is over. Losing focus and pausing can both
    // report the same departure; the second call then finds no timer running and sends nothing.
    if (isLeaving) ForceScheduleDelayedNotifications();
}

}  // namespace Velmora
