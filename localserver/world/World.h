// The game as the local server plays it. It has no sockets, threads or clock: a request and the time go in, documents
// come out. It holds what all subjects share, and gives each its turn; the rules are theirs. Times are Unix seconds.
#pragma once
#include "localserver/wire/AssetFiles.h"
#include "localserver/world/Kept.h"
#include "localserver/world/Player.h"
#include "localserver/world/WorldSettings.h"

#include <any>
#include <functional>
#include <random>
#include <typeindex>
#include <vector>

namespace Server {

constexpr std::int64_t Hour = 3600, Day = 24 * Hour;

// What a player is told unasked, if they are connected.
struct Push {
    PlayerId To = 0;
    std::string Text;
};

class World {
public:
    // Restores the world of this record. An empty one makes a new world, whose first battles are under way at `now`.
    // Throws std::runtime_error when the content or the record cannot be read.
    World(WorldSettings settings, Document record, std::int64_t now);

    void Advance(std::int64_t now);  // does what has fallen due; years take no longer than two hours
    // The world must have been advanced to `now`.
    Document Answer(const Document& request, std::int64_t now);
    std::vector<Push> TakePushes();  // of both calls above, in order

    Player& AddPlayer(std::int64_t now);
    Player* SenderOf(const Document& request);  // by its "token"; null when that is nobody's
    void Tell(PlayerId player, const Document& news, std::int64_t now);
    void Translate(Document& refusal, std::string_view language) const;
    std::size_t Draw(std::size_t count) { return _chance() % count; }  // from 0 to count - 1

    std::int64_t Setup(std::string_view key) const { return NumberIn(DocumentIn(StaticData, "setup"), key); }

    // What a subject remembers, in a struct of its own. It is made when it is first asked for, and ends with the server
    // unless it has a Name: see Kept.h.
    template <class Kind>
    Kind& State() {
        StateEntry& entry = StateOf<Kind>();
        entry.IsSaved = false;
        return std::any_cast<Kind&>(entry.Content);
    }
    template <class Kind>
    const Kind& State() const {
        return std::any_cast<const Kind&>(StateOf<Kind>().Content);
    }

    // All that outlives the server, as it was at the last UpdateRecord. That call gives what has changed since the one
    // before, as a patch.
    const Document& Record() const { return _record; }
    boost::json::value UpdateRecord();

    const WorldSettings Settings;
    const Document Content;  // see GatherContent
    Document StaticData;     // the answer to "unlogged/getstaticdata"; a subject may add to it when it opens
    Document Guilds;         // their members here are the world's own people only
    std::map<PlayerId, Player> Players;
    Shelf Saved;  // what belongs to no player and outlives the server

    // The server sets these after the subjects have opened.
    AssetFiles Assets;
    std::string Url;                  // "http://127.0.0.1:8081"
    std::filesystem::path OwnFolder;  // for files that outlive the server; empty: there is none
    std::int64_t MaintenanceEnd = 0;

private:
    struct StateEntry {
        std::any Content;
        mutable bool IsSaved = false;
        std::string_view Name{};
        boost::json::value (*Update)(boost::json::value& record, const std::any& content) = nullptr;
    };

    template <class Kind>
    StateEntry& StateOf() const {
        StateEntry& entry = _states[typeid(Kind)];
        if (entry.Content.has_value()) return entry;
        Kind& state = entry.Content.emplace<Kind>();
        if constexpr (requires { Kind::Name; }) {
            entry.Name = Kind::Name;
            entry.Update = [](boost::json::value& record, const std::any& content) {
                return UpdateRecordOf(record, std::any_cast<const Kind&>(content));
            };
            Restore(Kind::Name, [&](const boost::json::value& saved) { Read(saved, state); });
        }
        return entry;
    }
    void Restore(std::string_view state, const std::function<void(const boost::json::value&)>& read) const;

    std::mt19937 _chance;
    std::vector<Push> _pushes;
    Document _record;
    mutable std::map<std::type_index, StateEntry> _states;
};

}  // namespace Server
