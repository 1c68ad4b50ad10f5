// The game as the local server plays it. It has no sockets, threads or clock: a request and the time go in, documents
// come out. It holds what all subjects share, and gives each its turn; the rules are theirs. Times are Unix seconds.
#pragma once
#include "localserver/wire/AssetFiles.h"
#include "localserver/world/Player.h"
#include "localserver/world/WorldSettings.h"

#include <any>
#include <random>
#include <typeindex>
#include <vector>

namespace Server {

constexpr std::int64_t Hour = 3600, Day = 24 * Hour;

// What a player is told unasked, if he is connected.
struct Push {
    PlayerId To = 0;
    std::string Text;
};

// What outlives a server.
struct SavedGame {
    std::map<PlayerId, Player> Players{};
    Shelf Saved{};
};

class World {
public:
    // Its first battles are under way at `now`. Throws std::runtime_error when its content cannot be read.
    World(WorldSettings settings, SavedGame game, std::int64_t now);

    void Advance(std::int64_t now);  // does what has fallen due; years take no longer than two hours
    // Of a world that has been advanced to `now`.
    Document Answer(const Document& request, std::int64_t now);
    std::vector<Push> TakePushes();  // those of both, in order

    Player& AddPlayer(std::int64_t now);
    Player* SenderOf(const Document& request);  // by its "token"; null when that is nobody's
    void Tell(PlayerId player, const Document& news, std::int64_t now);
    std::size_t Draw(std::size_t count) { return _chance() % count; }  // from 0 to count - 1

    std::int64_t Setup(std::string_view key) const { return NumberIn(DocumentIn(StaticData, "setup"), key); }

    // What a subject remembers until the server ends, in a struct of its own. It is made when it is first asked for.
    template <class Kind>
    Kind& State() {
        return StateOf<Kind>();
    }
    template <class Kind>
    const Kind& State() const {
        return StateOf<Kind>();
    }

    const WorldSettings Settings;
    const Document Content;  // see GatherContent
    Document StaticData;     // the answer to "unlogged/getstaticdata"; a subject may add to it when it opens
    Document Guilds;         // with the world's own people only
    std::map<PlayerId, Player> Players;
    Shelf Saved;  // what belongs to no player and outlives the server

    // The server sets these after the subjects have opened.
    AssetFiles Assets;
    std::string Url;                  // "http://127.0.0.1:8081"
    std::filesystem::path OwnFolder;  // for files that outlive the server; empty: there is none
    std::int64_t MaintenanceEnd = 0;

private:
    void Translate(Document& message, std::string_view language) const;

    template <class Kind>
    Kind& StateOf() const {
        std::any& state = _states[typeid(Kind)];
        return state.has_value() ? std::any_cast<Kind&>(state) : state.emplace<Kind>();
    }

    std::mt19937 _chance;
    std::vector<Push> _pushes;
    mutable std::map<std::type_index, std::any> _states;
};

}  // namespace Server
