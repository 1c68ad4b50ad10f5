// Keeps the game from one run of the server to the next, in localserver/Game.jsonl of the client's data folder. The
// first line is the whole record, and each further one has what has changed since, as a patch. So all that belongs
// together is saved together, and a roll writes no more than it has changed.
#pragma once
#include "localserver/world/World.h"

#include <fstream>

namespace Server {

class SaveFiles {
public:
    explicit SaveFiles(const std::filesystem::path& dataFolder);  // with an empty one, nothing is kept

    // Gives the record, or an empty one for a new game. Throws std::runtime_error for a damaged file, which the next
    // Save would destroy. A last line that a crash has cut off is no damage: no client has heard of what it holds.
    Document Load() const;
    void Save(World& world);  // throws std::system_error; the next call then saves all that is missing

    const std::filesystem::path Folder;

private:
    void WriteWhole(const World& world);

    std::ofstream _file;  // open once the whole has been written
    std::size_t _size = 0, _sizeOfWhole = 0;
    std::size_t _playerCount = 0;  // in the file
};

}  // namespace Server
