// Keeps the game from one run of the server to the next, in Game.jsonl in the folder "localserver" of the client's data
// folder. Its first line is the whole record; each further one has what has changed since, as a patch. So all
// that belongs together is saved together, and a roll writes no more than it has changed.
#pragma once
#include "localserver/world/World.h"

#include <fstream>

namespace Server {

class SaveFiles {
public:
    explicit SaveFiles(const std::filesystem::path& dataFolder);  // with an empty one, nothing is kept

    // The record; an empty one of a new game. Throws std::runtime_error for a damaged file, which the next Save would
    // destroy. A last line that a crash has cut off is no damage: what it holds was never answered.
    Document Load() const;
    void Save(World& world);  // throws std::system_error; the next one then saves all that is missing

    const std::filesystem::path Folder;

private:
    void WriteWhole(const Document& record);

    std::ofstream _file;  // open once the whole has been written
    std::size_t _size = 0, _sizeOfWhole = 0;
};

}  // namespace Server
