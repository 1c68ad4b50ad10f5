/*
 * Builds a mailto link and has the platform open it. SendToSupport joins the address and topic of
 * the GeneralSettings with the text of UserInfo and passes them to SendMail, which escapes title
 * and body. Without settings or UserInfo no mail is opened.
 */
#include "framework/ui/links/MailComposer.h"

#include "engine/base/Console.h"
#include "engine/platform/Application.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/core/utils/StringExtensions.h"
#include "framework/net/Http.h"
#include "framework/ui/settings/GeneralSettings.h"

#include <fmt/chrono.h>

namespace Tessane::MailComposer {

namespace {

// gmtime applies no time zone, so the number is printed as it stands: 0 gives 01/01/1970 00:00:00.
// Whose clock it shows is up to the caller.
std::string DateAndTime(std::time_t secondsOnTheClock) {
    return fmt::format("{:%m/%d/%Y %H:%M:%S}", fmt::gmtime(secondsOnTheClock));
}

}  // namespace

void SendToSupport(std::string_view gameVersion, std::string_view playerId, std::string_view playerName,
                   std::string_view storeCountryCode) {
    const auto settings = GeneralSettings::Get();
    if (!settings) return;
    const auto info = UserInfo(gameVersion, playerId, playerName, storeCountryCode);
    // UserInfo has already logged the reason.
    if (!info) return;
    // The body begins with three empty lines, where the player can write.
    SendMail(settings->SupportMail,
             StringExtensions::SafeFormat(settings->SupportTopicFormat, {Application::Current().ProductName()}),
             "\n\n\n" + *info);
}

std::optional<std::string> UserInfo(std::string_view gameVersion, std::string_view playerId,
                                    std::string_view playerName, std::string_view storeCountryCode) {
    // This must come before the first use of Services::Core(). The message goes to the Console,
    // which does not need the services.
    if (!Services::Initialized()) {
        Console::Error("cannot send mail, device info is missing");
        return std::nullopt;
    }
    const DeviceInfo& device = Services::Core()->DeviceInfo;
    // Read once, so that both time lines below tell the same moment.
    const std::int64_t now = Services::Core()->UnixTimeProvider.GetUnixTimeSeconds();

    std::string info = "----- DO NOT DELETE -----\n";
    // An empty value still gets its line, with the label alone, so the block has the same lines in
    // each mail.
    const auto add = [&](std::string_view label, std::string_view value) { info.append(label).append(value) += '\n'; };
    add("Time: ", DateAndTime(TimeUtils::TimestampToDateTime(now).time_since_epoch().count()));
    add("Time UTC: ", DateAndTime(now));
    add("Version: ", gameVersion);
    add("Player ID: ", playerId);
    add("Player name: ", playerName);
    add("Device: ", device.Model);
    add("Device ID: ", device.DeviceId);
    add("System: ", device.OperatingSystem);
    add("Memory: ", std::to_string(device.PhysicalMemoryMB()));
    add("Graphics: ", device.GraphicsDeviceName);
    add("Store: ", storeCountryCode);
    add("Language: ", device.Locale().LanguageCode().value_or(""));
    add("Country: ", device.Locale().CountryCode().value_or(""));
    add("Network type: ", NameOf(Device::Current().Reachability()));
    return info + "-------------------------\n";
}

void SendMail(std::string_view mail, std::string_view title, std::string_view body) {
    // Title and body are escaped because a bare "&" in them would begin a new field of the link.
    const std::string link = fmt::format("mailto:{}?subject={}&body={}", mail, EscapeText(title), EscapeText(body));
    Services::Log().Info("sending mail:\n" + link);
    // A failure ends in the log; the caller is not told.
    if (!Application::Current().OpenUrl(link)) Services::Log().Warning(fmt::format("cannot open a mail to {}", mail));
}

std::string EscapeText(std::string_view text) { return EscapeForUrl(text); }

}  // namespace Tessane::MailComposer
