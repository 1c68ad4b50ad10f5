#include "localserver/world/SaveFiles.h"

#include "engine/base/Files.h"

#include <fmt/format.h>
#include <thread>
#include <utility>

namespace Server {

namespace fs = std::filesystem;

namespace {

constexpr const char* GameName = "Game.jsonl";
// The files of an older server, which kept less.
constexpr const char *PlayersName = "Players.json", *SharedName = "Saved.json";

constexpr std::size_t MostTimesWhole = 8;  // a file that has grown beyond this is written anew

// Without the file alone, its client would hold a token that is nobody's.
std::runtime_error Refusal(const fs::path& file, std::string_view fault) {
    const fs::path dataFolder = file.parent_path().parent_path();
    return std::runtime_error(fmt::format("{} {}. To begin a new game, move the whole folder {} away", file.string(),
                                          fault, dataFolder.string()));
}

// Throws, and names the file, if a player lacks their id or token.
void CheckPlayers(const Document& players, const fs::path& file) {
    for (const auto& [id, saved] : players) {
        const Player player = saved.is_object() ? Player::Saved(saved.get_object()) : Player();
        if (player.Token.empty() || player.Id() < FirstPlayerId || player.Id() != IdOf(id))
            throw Refusal(file, "holds a player without an id or token");
    }
}

Document ReadOlder(const fs::path& folder) {
    Document record;
    for (const auto& [part, name] : {std::pair("players", PlayersName), {"shared", SharedName}})
        if (fs::exists(folder / name)) record[part] = ReadDocument(folder / name);
    return record;
}

Document ReadLines(const fs::path& file) {
    const auto text = Engine::ReadWholeFile(file);
    if (!text) throw Refusal(file, "cannot be read");
    boost::json::value record;
    std::size_t start = 0;
    for (std::size_t end; (end = text->find('\n', start)) != std::string::npos; start = end + 1) {
        const auto changes = ParseDocument(std::string_view(*text).substr(start, end - start));
        if (!changes) throw Refusal(file, fmt::format("is damaged at byte {}", start));
        ApplyPatch(record, *changes);
    }
    if (start == 0) throw Refusal(file, "holds no game");
    return std::move(record.get_object());
}

}  // namespace

SaveFiles::SaveFiles(const fs::path& dataFolder)
    : Folder(dataFolder.empty() ? fs::path() : dataFolder / "localserver") {
    if (!Folder.empty()) Engine::CleanScratchFolder(Engine::ScratchFolderIn(Folder));
}

Document SaveFiles::Load() const {
    if (Folder.empty()) return {};
    const bool isOlder = !fs::exists(Folder / GameName);
    Document record = isOlder ? ReadOlder(Folder) : ReadLines(Folder / GameName);
    CheckPlayers(DocumentIn(record, "players"), Folder / (isOlder ? PlayersName : GameName));
    return record;
}

void SaveFiles::Save(World& world) {
    if (Folder.empty()) return;
    const boost::json::value changes = world.UpdateRecord();
    if (!_file.is_open() || _size > MostTimesWhole * _sizeOfWhole) return WriteWhole(world);
    if (changes.is_null()) return;

    const std::string line = serialize(changes) + '\n';
    if (!(_file << line).flush()) {
        const int error = errno;
        _file = {};  // it may end with half a line
        throw std::system_error(error, std::generic_category(), "cannot write " + (Folder / GameName).string());
    }
    _size += line.size();
    // A new player's client keeps their token for good. So they must still be there after a loss of power. Nobody waits
    // for that: a busy disk can take longer than a client bears a silent server.
    if (world.Players.size() > std::exchange(_playerCount, world.Players.size()))
        std::thread(Engine::BringToDisk, Folder / GameName).detach();
}

void SaveFiles::WriteWhole(const World& world) {
    _file = {};
    const std::string line = serialize(world.Record()) + '\n';
    Engine::MakePrivateFolder(Folder);
    Engine::SaveFileSafely(Folder / GameName, line, Engine::ScratchFolderIn(Folder), Engine::Outlasts::PowerLoss);
    for (const char* older : {PlayersName, SharedName}) fs::remove(Folder / older);
    _file.rdbuf()->pubsetbuf(nullptr, 0);  // or closing would write a failed line once more, behind its first half
    _file.open(Folder / GameName, std::ios::binary | std::ios::app);
    _size = _sizeOfWhole = line.size();
    _playerCount = world.Players.size();
}

}  // namespace Server
