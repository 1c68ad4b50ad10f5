// The game as the local server plays it. It has no sockets, threads or clock: a request and the time go in, documents
// come out. Its state is the documents that the client gets. Times are Unix seconds.
#pragma once
#include "localserver/subjects/battle/Battles.h"
#include "localserver/wire/AssetFiles.h"
#include "localserver/world/Player.h"
#include "localserver/world/WorldSettings.h"

#include <random>
#include <vector>

namespace Server {

constexpr std::int64_t Hour = 3600, Day = 24 * Hour;

// What a player is told unasked, if he is connected.
struct Push {
    PlayerId To = 0;
    std::string Text;
};

class World {
public:
    // Its first battles are under way at `now`. Throws std::runtime_error when its content cannot be read.
    World(WorldSettings settings, std::map<PlayerId, Player> players, std::int64_t now);

    void Advance(std::int64_t now);  // does what has fallen due; years take no longer than two hours
    // Of a world that has been advanced to `now`.
    Document Answer(const Document& request, std::int64_t now);
    std::vector<Push> TakePushes();  // those of both, in order

    Player& AddPlayer(std::int64_t now);
    Player* SenderOf(const Document& request);  // by its "token"; null when that is nobody's
    void Tell(PlayerId player, const Document& news, std::int64_t now);
    std::size_t Draw(std::size_t count) { return _chance() % count; }  // from 0 to count - 1

    const WorldSettings Settings;
    const Document StaticData;  // the answer to "unlogged/getstaticdata"
    const Document Belongings;  // what every player owns and is offered
    Document Guilds;            // with the world's own people only
    std::map<PlayerId, Player> Players;
    Server::League League;
    AssetFiles Assets;
    std::int64_t MaintenanceEnd = 0;
    std::string AvatarUrl;  // with "{0}" for the player

private:
    std::mt19937 _chance;
    std::vector<Push> _pushes;
    std::int64_t _onlineListTime = 0;  // of the last "onids"
};

}  // namespace Server
