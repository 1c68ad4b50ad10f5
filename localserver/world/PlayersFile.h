// Keeps the players from one run of the server to the next, in localserver/Players.json of the client's data folder.
#pragma once
#include "localserver/world/Player.h"

#include <map>

namespace Server {

class PlayersFile {
public:
    explicit PlayersFile(const std::filesystem::path& dataFolder);  // with an empty one, nothing is kept

    // None without a file. Throws std::runtime_error for a damaged one, which the next Save would destroy.
    std::map<PlayerId, Player> Load() const;
    // Writes only what differs from the last time. Throws std::system_error, and tries again after the next change.
    void Save(const std::map<PlayerId, Player>& players);

private:
    const std::filesystem::path _file;
    std::string _lastText = "{}";
};

}  // namespace Server
