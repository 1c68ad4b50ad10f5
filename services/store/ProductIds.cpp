/*
 * Puts product ids together from the application id and, outside production, adds the suffix to
 * the application's last name part.
 */
#include "services/store/ProductIds.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

// With "x.y.game" and "dev" the name is "game", so ".game." in "x.y.game.gems" becomes
// ".gamedev.". The dots on both sides keep a longer part such as "gamer" from matching.
std::string ForBuild(const ProductIds& ids, std::string id) {
    if (ids.IsProduction) return id;
    const std::string name = ids.ApplicationId.substr(ids.ApplicationId.rfind('.') + 1);
    const std::string plain = fmt::format(".{}.", name), dev = fmt::format(".{}{}.", name, ids.DevSuffix);
    for (std::size_t at = id.find(plain); at != id.npos; at = id.find(plain, at + dev.size()))
        id.replace(at, plain.size(), dev);
    return id;
}

}  // namespace

std::string ProductIds::Full(std::string_view offersId) const {
    return offersId.starts_with(ApplicationId) ? std::string(offersId) : fmt::format("{}.{}", ApplicationId, offersId);
}

std::string ProductIds::ForPlatform(std::string_view offersId) const { return ForBuild(*this, Full(offersId)); }

std::string ProductIds::OfDefinition(std::string_view settingsId) const {
    // An outer dot would double the one that the format adds: "x.y.game." and "gems" give
    // "x.y.game.gems" in production.
    std::string_view application = ApplicationId;
    while (application.starts_with('.')) application.remove_prefix(1);
    while (application.ends_with('.')) application.remove_suffix(1);
    return ForBuild(*this, fmt::format("{}.{}", application, settingsId));
}

}  // namespace Velmora
