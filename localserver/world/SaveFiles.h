// Keeps the game from one run of the server to the next, in the folder "localserver" of the client's data folder:
// the players in Players.json, and World::Saved in Saved.json.
#pragma once
#include "localserver/world/World.h"

namespace Server {

class SaveFiles {
public:
    explicit SaveFiles(const std::filesystem::path& dataFolder);  // with an empty one, nothing is kept

    // Empty without the files. Throws std::runtime_error for a damaged one, which the next Save would destroy.
    SavedGame Load() const;
    // Writes only what differs from the last time. Throws std::system_error, and tries again after the next change.
    void Save(const World& world);

    const std::filesystem::path Folder;

private:
    Document Read(const char* name) const;
    void Write(const char* name, const Document& document, std::string& lastText) const;

    std::string _lastPlayers = "{}", _lastSaved = "{}";
};

}  // namespace Server
