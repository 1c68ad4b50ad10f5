#include "devtools/console/commands/ShopCommands.h"

#include "client/shell/GameServices.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

const Bridge::Player* ThePlayer() {
    const auto root = GameServices::Data();
    return root && root->Player.Present() ? &root->Player : nullptr;
}

void SetOnServer(std::string_view command, std::int64_t value, Callback<bool> onFinish) {
    GameServices::Game()->ServerActions.ExecuteServerCommand(fmt::format("{} {}", command, value), onFinish);
}

}  // namespace

void ShopCommands::FakeBuyGems(std::int64_t amount, Callback<bool> onFinish) {
    const Bridge::Player* player = ThePlayer();
    if (!player) return onFinish(false);
    SetOnServer(".setgems", player->Gems.Value + amount, std::move(onFinish));
}

void ShopCommands::FakeBuyEnergy(std::int64_t energyAmount, std::int64_t priceGemsCount, Callback<bool> onFinish) {
    const Bridge::Player* player = ThePlayer();
    if (!player || player->Gems.Value < priceGemsCount) return onFinish(false);
    const auto onPaid = [energy = player->Energy.Value + energyAmount, onFinish](bool success) {
        success ? SetOnServer(".setenergy", energy, onFinish) : onFinish(false);
    };
    SetOnServer(".setgems", player->Gems.Value - priceGemsCount, Late(onPaid));
}

}  // namespace Velmora
