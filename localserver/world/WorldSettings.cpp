#include "localserver/world/WorldSettings.h"

#include "localserver/wire/Documents.h"

#include <boost/json.hpp>
#include <fmt/format.h>

namespace Server {

WorldSettings LoadWorldSettings() {
    Document settings = ReadContent("World.json");
    const auto seconds = [&](std::string_view key) {
        const std::int64_t value = NumberIn(settings, key);
        if (value <= 0) throw std::runtime_error(fmt::format("World.json: {} must be above 0", key));
        return value;
    };
    return {.GeoAccessKey = std::string(TextIn(settings, "GeoAccessKey")),
            .LineSeconds = seconds("LineSeconds"),
            .EnergySeconds = seconds("EnergySeconds"),
            .EnergyPassSeconds = seconds("EnergyPassSeconds"),
            .ScoreSeconds = seconds("ScoreSeconds"),
            .GiftSeconds = seconds("GiftSeconds"),
            .NewPlayersHaveGuild = settings["NewPlayersHaveGuild"] != false,
            .Seed = NumberIn(settings, "Seed"),
            .AvatarsUploadCredentials = std::string(TextIn(settings, "AvatarsUploadCredentials"))};
}

}  // namespace Server
