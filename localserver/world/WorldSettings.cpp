#include "localserver/world/WorldSettings.h"

#include "localserver/world/Content.h"

#include <boost/json.hpp>
#include <fmt/format.h>

namespace Server {

WorldSettings LoadWorldSettings(std::string product) {
    Document file = ReadContent("World.json");
    std::map<std::string, std::int64_t> figures;
    for (const auto& [key, value] : file) {
        if (key.ends_with("Seconds") && NumberIn(file, key) <= 0)
            throw std::runtime_error(fmt::format("World.json: {} must be above 0", std::string_view(key)));
        if (value.is_int64()) figures[key] = value.get_int64();
    }
    const auto take = [&](const char* key) {
        const auto figure = figures.extract(key);
        if (!figure) throw std::runtime_error(fmt::format("World.json: {} must be a number", key));
        return figure.mapped();
    };
    return {.GeoAccessKey = std::string(TextIn(file, "GeoAccessKey")),
            .LineSeconds = take("LineSeconds"),
            .EnergySeconds = take("EnergySeconds"),
            .EnergyPassSeconds = take("EnergyPassSeconds"),
            .ScoreSeconds = take("ScoreSeconds"),
            .GiftSeconds = take("GiftSeconds"),
            .NewPlayersHaveGuild = true,  // see PlayedWorld
            .Seed = take("Seed"),
            .AvatarsUploadCredentials = std::string(TextIn(file, "AvatarsUploadCredentials")),
            .Product = std::move(product),
            .Figures = std::move(figures)};
}

}  // namespace Server
