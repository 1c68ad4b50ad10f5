#include "localserver/world/PlayedWorld.h"

#include "localserver/world/Content.h"

#include <boost/json.hpp>

namespace Server {

WorldSettings PlayedWorld(std::string product) {
    WorldSettings world = WithPastSeasons(WithEvents(LoadWorldSettings(std::move(product))));
    world.OffersTakeTurns = true;
    world.NewPlayersHaveGuild = ReadContent("World.json")["NewPlayersHaveGuild"] != false;
    return world;
}

}  // namespace Server
