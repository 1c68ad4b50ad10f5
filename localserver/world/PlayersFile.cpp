#include "localserver/world/PlayersFile.h"

#include "engine/base/Files.h"

namespace Server {

namespace fs = std::filesystem;

PlayersFile::PlayersFile(const fs::path& dataFolder)
    : _file(dataFolder.empty() ? fs::path() : dataFolder / "localserver/Players.json") {}

std::map<PlayerId, Player> PlayersFile::Load() const {
    std::map<PlayerId, Player> players;
    if (_file.empty() || !fs::exists(_file)) return players;

    Document file = ReadDocument(_file);
    for (const auto& entry : file) {
        Document& saved = DocumentAt(file, entry.key());
        Player& player = players[IdOf(entry.key())];
        player.Token = TextIn(saved, "token");
        player.Wire = DocumentAt(saved, "player");
        player.Gifts = DocumentAt(saved, "gifts");
        player.GiftTime = NumberIn(saved, "gift_ts");
        player.LastGiftId = NumberIn(saved, "gift_id");
        if (player.Token.empty() || player.Id() < FirstPlayerId || player.Id() != IdOf(entry.key()))
            throw std::runtime_error(_file.string() + " holds a player without his id or token");
    }
    return players;
}

void PlayersFile::Save(const std::map<PlayerId, Player>& players) {
    if (_file.empty()) return;
    Document file;
    for (const auto& [id, player] : players)
        file[Key(id)] = {{"token", player.Token},
                         {"player", player.Wire},
                         {"gifts", player.Gifts},
                         {"gift_ts", player.GiftTime},
                         {"gift_id", player.LastGiftId}};
    std::string text = serialize(file);
    if (text == _lastText) return;
    _lastText = std::move(text);

    const fs::path folder = _file.parent_path();
    fs::create_directories(folder);
    fs::permissions(folder, fs::perms::owner_all);  // the tokens lie there
    Engine::SaveFileSafely(_file, _lastText, Engine::ScratchFolderIn(folder));
}

}  // namespace Server
