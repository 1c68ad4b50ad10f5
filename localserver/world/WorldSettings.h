// The figures of the local server's world.
#pragma once
#include <cstdint>
#include <map>
#include <string>

namespace Server {

struct WorldSettings {
    std::string GeoAccessKey;        // what "/check" asks for
    std::int64_t LineSeconds;        // of one line of a battle
    std::int64_t EnergySeconds;      // for one point
    std::int64_t EnergyPassSeconds;  // the same with the season pass
    std::int64_t ScoreSeconds;       // between two scores of the world's own people in a battle
    std::int64_t GiftSeconds;        // between two gifts to a player
    bool NewPlayersHaveGuild;
    std::int64_t Seed;                              // of all chance but the tokens
    std::string AvatarsUploadCredentials{};         // "user:password", as in the client's settings
    std::string Product = "velmora";                // its folder in content/
    std::map<std::string, std::int64_t> Figures{};  // the other numbers of World.json: Figures.at("ChatSeconds")
    bool HasEvents = false;                         // boss events and tournaments
    bool OffersTakeTurns = false;                   // a new one each day; else all are there from the start
};

WorldSettings LoadWorldSettings(std::string product = "velmora");  // from data/World.json; throws std::runtime_error
// Adds the boss events and tournaments. Tests of other things leave them out, and with them their popups and pushes.
inline WorldSettings WithEvents(WorldSettings world = LoadWorldSettings()) {
    world.HasEvents = true;
    return world;
}

// Begins in a later season, so the guilds have won trophies in those before.
inline WorldSettings WithPastSeasons(WorldSettings world = LoadWorldSettings()) {
    world.Figures.at("FirstSeason") = 4;
    return world;
}

}  // namespace Server
