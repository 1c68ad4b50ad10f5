#include "client/shell/panels/GamePanel.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "engine/motion/TweenAnimation.h"
#include "framework/core/routines/RoutineRunner.h"
#include "game/runtime/Gameplay.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

const Registered<GamePanel> registered{Unnamed};

Routine PlayToItsEnd(Ref<TweenAnimation> animation) {
    animation->Restart();
    Wait end = Until([animation] { return !animation->IsPlaying(); });
    const bool isHurried = co_await end;
    if (isHurried) animation->Finish();
}

}  // namespace

void GamePanelSettings::GenerateSettings(const PanelConfig& config, const Component& panel) {
    PanelSettings::GenerateSettings(config, panel);
    const auto condition = panel.Object().Get<ShowBottomMenuCondition>();
    ShowsTopMenu = _showsTopMenu;
    ShowsBottomMenu = _showsBottomMenu && (!condition || condition->GetCondition(config));
    ShowsChatNotifier = _showsChatNotifier;
}

void GamePanel::RequestRefreshedData() {
    Services::Log().Info(fmt::format("NOT refreshing panel data: {}, method not overriden", NameOf(Type())));
}

void GamePanel::SendBiClickMessage(const std::string& playerClick) {
    if (const auto gameplay = GameServices::Game())
        gameplay->AnalyticsActions.SendBiPopupClickMessage(PanelTypeValue(), ShortNameOf(typeid(*this)), playerClick);
}

void GamePanel::CloseAt(std::int64_t timestamp) {
    _closing.Stop();
    if (timestamp > GameServices::GetCurrentTimestamp()) RunUntilDisabled(_closing, WaitAndClose(timestamp));
}

Routine GamePanel::WaitAndClose(std::int64_t timestamp) {
    co_await WaitForTimestamp(timestamp, GameServices::GetCurrentTimestamp, 0);
    co_await Until([this] {
        const std::vector<PanelType> stack = GameServices::GetService<PanelsManager>()->BackStack();
        return !stack.empty() && stack.back() == Type();
    });
    Close();
}

Routine GamePanel::GenerateShowTween() { return _showAnimation ? PlayToItsEnd(_showAnimation) : Routine(); }

Routine GamePanel::GenerateHideTween() { return _hideAnimation ? PlayToItsEnd(_hideAnimation) : Routine(); }

}  // namespace Velmora
