#include "localserver/world/SaveFiles.h"

#include "engine/base/Files.h"

namespace Server {

namespace fs = std::filesystem;

namespace {

constexpr const char *PlayersName = "Players.json", *SavedName = "Saved.json";

}  // namespace

SaveFiles::SaveFiles(const fs::path& dataFolder)
    : Folder(dataFolder.empty() ? fs::path() : dataFolder / "localserver") {
    if (!Folder.empty()) Engine::CleanScratchFolder(Engine::ScratchFolderIn(Folder));
}

SavedGame SaveFiles::Load() const {
    SavedGame game{.Saved = Shelf(Read(SavedName))};
    const Document players = Read(PlayersName);
    for (const auto& entry : players) {
        Document saved = DocumentIn(players, entry.key());
        Player& player = game.Players[IdOf(entry.key())];
        player.Token = TextIn(saved, "token");
        player.Wire = DocumentIn(saved, "player");
        saved.erase("token");
        saved.erase("player");
        player.Own = Shelf(saved);
        if (player.Token.empty() || player.Id() < FirstPlayerId || player.Id() != IdOf(entry.key()))
            throw std::runtime_error((Folder / PlayersName).string() + " holds a player without his id or token");
    }
    return game;
}

void SaveFiles::Save(const World& world) {
    if (Folder.empty()) return;
    Document players;
    for (const auto& [id, player] : world.Players) {
        Document saved{{"token", player.Token}, {"player", player.Wire}};
        Add(saved, player.Own.Whole());
        players[Key(id)] = std::move(saved);
    }
    Write(SavedName, world.Saved.Whole(), _lastSaved);  // first: a player may name a guild that stands there
    Write(PlayersName, players, _lastPlayers);
}

Document SaveFiles::Read(const char* name) const {
    return !Folder.empty() && fs::exists(Folder / name) ? ReadDocument(Folder / name) : Document();
}

void SaveFiles::Write(const char* name, const Document& document, std::string& lastText) const {
    std::string text = serialize(document);
    if (text == lastText) return;
    lastText = std::move(text);

    fs::create_directories(Folder);
    fs::permissions(Folder, fs::perms::owner_all);  // the tokens lie there
    Engine::SaveFileSafely(Folder / name, lastText, Engine::ScratchFolderIn(Folder));
}

}  // namespace Server
