#include "game/runtime/Game.h"

#include "client/shell/GameServices.h"
#include "devtools/console/CommandSet.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

ServiceHandle<Game> TheGame() { return GameServices::TryGetService<Game>(); }

std::string PrintRoot() { return TheGame() ? ToJson(*TheGame()->DataProvider.Data) : "null"; }

std::optional<std::string> PrintToken() {
    const auto localData = GameServices::LocalData();
    return localData ? std::optional(localData->Token.Get()) : std::nullopt;
}

void ClearPlayer() {
    if (const auto localData = GameServices::LocalData()) localData->ClearPlayer();
}

void ClearAll() {
    if (const auto localData = GameServices::LocalData()) localData->ClearAll();
}

void Reconnect() {
    if (TheGame()) TheGame()->NetworkClient.RecreateClient("console command");
}

std::string PrintInventory() {
    const auto root = GameServices::Data();
    if (!root || !root->SkinsInventory.Present()) return "null";
    std::vector<std::string> lines;
    for (const auto& [id, skin] : root->SkinsInventory) lines.push_back(fmt::format("{} : {}", id, skin->Amount.Value));
    return fmt::format("{}", fmt::join(lines, "\n"));
}

std::optional<std::string> SetDelay(int milliseconds) {
    if (!TheGame()) return std::nullopt;
    GameNetworkClient& client = TheGame()->NetworkClient;
    client.DelayMilliseconds = milliseconds;
    return fmt::format("current delay: {} [ms]", client.DelayMilliseconds);
}

CommandSet GameCommands() {
    return {"game.",
            {{"data_root.print", &PrintRoot, {}, Private},  // it holds the answer to the login
             {"local_data.token", &PrintToken, {}, Private},
             {"local_data.clear-player", &ClearPlayer},
             {"local_data.clear-all", &ClearAll},
             {"reconnect", &Reconnect},
             {"inventory", &PrintInventory},
             {"ws.delay", &SetDelay, {"milliseconds"}}}};
}

const RegisteredCommands registered{&GameCommands};

}  // namespace
}  // namespace Velmora
