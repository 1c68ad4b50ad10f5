// Opens the player's mail program with a prepared mail.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Tessane::MailComposer {

// To the address of the GeneralSettings, with room for a message above the UserInfo. Leave empty what is not known.
void SendToSupport(std::string_view gameVersion, std::string_view playerId, std::string_view playerName,
                   std::string_view storeCountryCode);

// What support needs to know of player and device, a line each. None, with an Error, without a service locator.
std::optional<std::string> UserInfo(std::string_view gameVersion, std::string_view playerId,
                                    std::string_view playerName, std::string_view storeCountryCode);

void SendMail(std::string_view mail, std::string_view title, std::string_view body);
std::string EscapeText(std::string_view text);  // for a mail link: a space is "%20"

}  // namespace Tessane::MailComposer
