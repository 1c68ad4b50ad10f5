#pragma once
#include <string>
#include <string_view>

namespace Velmora {

// How the platform's store names our products: "gems" of "x.y.game" is "x.y.game.gems", and "x.y.gamedev.gems" for a
// developer's build.
struct ProductIds {
    std::string Full(std::string_view offersId) const;         // which may be full already; for production
    std::string ForPlatform(std::string_view offersId) const;  // for this build
    std::string OfDefinition(std::string_view settingsId) const;

    std::string ApplicationId, DevSuffix;
    bool IsProduction = true;
};

}  // namespace Velmora
