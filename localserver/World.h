// The game as the local server plays it. It has no sockets, threads or clock: a request and the time go in, documents
// come out. Times are Unix seconds.
#pragma once
#include "localserver/Player.h"

#include <vector>

namespace Server {

// What a player is told unasked, if he is connected.
struct Push {
    PlayerId To = 0;
    std::string Text;
};

class World {
public:
    explicit World(WorldSettings settings) : Settings(settings) {}

    void Advance(std::int64_t now);  // does what has fallen due
    // Of a world that has been advanced to `now`.
    Document Answer(const Document& request, std::int64_t now);
    std::vector<Push> TakePushes();  // those of both, in order

    Player& AddPlayer(std::int64_t now);
    Player* SenderOf(const Document& request);  // by its "token"; null when that is nobody's
    void Tell(PlayerId player, const Document& news);

    const WorldSettings Settings;
    std::map<PlayerId, Player> Players;

private:
    PlayerId _nextPlayerId = 1001;  // lower ones are for the world's own people
    std::vector<Push> _pushes;
};

}  // namespace Server
