/*
 * Reads the pace of energy and gifts from a JSON file, and throws if the file or one of its
 * figures cannot be used.
 */
#include "localserver/WorldSettings.h"

#include "engine/base/Files.h"
#include "localserver/Documents.h"

#include <boost/json.hpp>
#include <fmt/format.h>

namespace Server {

WorldSettings LoadWorldSettings() {
    const auto file = Engine::ProjectFolder() / "localserver/World.json";
    const auto settings = ParseDocument(Engine::ReadWholeFile(file).value_or(""));
    if (!settings) throw std::runtime_error(fmt::format("{} is missing or no JSON object", file.string()));

    const auto seconds = [&](std::string_view key) {
        const std::int64_t value = NumberIn(*settings, key);
        // Player.cpp divides by both figures, so a 0 must not get through.
        if (value <= 0) throw std::runtime_error(fmt::format("{}: {} must be above 0", file.string(), key));
        return value;
    };
    return {.EnergySeconds = seconds("EnergySeconds"), .GiftSeconds = seconds("GiftSeconds")};
}

}  // namespace Server
