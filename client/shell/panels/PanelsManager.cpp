#include "client/shell/panels/PanelsManager.h"

#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/panels/ConfirmPanel.h"
#include "client/shell/panels/ScreenFlow.h"
#include "client/shell/panels/ScreenRules.h"
#include "client/tutorial/InitialTutorial.h"
#include "engine/base/Console.h"
#include "engine/content/Registered.h"
#include "framework/core/files/FileStorage.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "services/telemetry/GamePerformanceManager.h"

#include <fmt/format.h>

namespace Velmora {

static const Registered<PanelsManager> registered;

PanelsManager::PanelsManager() = default;
PanelsManager::~PanelsManager() = default;

void PanelsManager::OnWake() {
    Base::OnWake();
    _flow = std::make_unique<ScreenFlow>(*this);
    Listen<RefreshDataEventData>(&PanelsManager::RefreshPanels);
    GameServices::AddService(this);
}

// ---- Showing and closing

void PanelsManager::Show(PanelType type, int tabIndex) {
    if (const auto panels = GameServices::GetService<PanelsManager>()) panels->ShowPanel(type, {}, tabIndex);
}

void PanelsManager::Show(PanelType type, PanelConfig config) {
    if (const auto panels = GameServices::GetService<PanelsManager>()) panels->ShowPanel(type, std::move(config));
}

void PanelsManager::ShowWithoutFail(PanelType type, PanelConfig config, int tabIndex) {
    if (const auto panels = GameServices::GetService<PanelsManager>())
        panels->ShowPanelWithoutFail(type, std::move(config), tabIndex);
}

GamePanel* PanelsManager::FindShowed(PanelType type) {
    const auto panels = GameServices::TryGetService<PanelsManager>();
    const Ref<GamePanel> panel = panels ? panels->FindCurrentPanel(type) : nullptr;
    return panel && panel->Object().IsActive() ? panel.Get() : nullptr;
}

void PanelsManager::Close(int amount) {
    Log().Info(fmt::format("closing panels count: {}", amount));
    // A copy, because a call from a listener changes the stack only later.
    std::vector<PanelType> stack = BackStack();
    stack.erase(std::unique(stack.begin(), stack.end()), stack.end());  // each switch of a tab has left an entry
    for (; amount > 0 && !stack.empty() && stack.back() != PanelType::Main; --amount) {
        ClosePanel(stack.back());
        stack.pop_back();
    }
}

void PanelsManager::OnStartPanelLoading(PanelType type, bool inCache) {
    if (type != PanelType::Battle) return;
    if (const auto performance = GameServices::TryGetService<GamePerformanceManager>())
        performance->BeginBattleLoading(inCache);
}

void PanelsManager::OnEndPanelLoading(PanelType type) {
    if (const auto performance = GameServices::TryGetService<GamePerformanceManager>();
        performance && type == PanelType::Battle)
        performance->EndBattleLoading();
}

void PanelsManager::RefreshPanels() {
    for (int value = 0; value <= static_cast<int>(LastPanelType()); ++value) {
        const Ref<GamePanel> panel = GetShowedPanel(static_cast<PanelType>(value));
        if (!panel) continue;
        Log().Info(fmt::format("refreshing panel data: {}", NameOf(panel->Type())));
        panel->Guard([&] { panel->RequestRefreshedData(); });
    }
}

bool PanelsManager::KeepScreen(PanelType type) const {
    if (type == PanelType::TrainingPanel && IsTutorialManagerIdle() && InitialTutorial().IsCompleted()) return false;
    const auto data = GameServices::Data();
    return !data || StaysInMemory(type, data->StaticGameSettings, DeviceInfo::Platform,
                                  DeviceMemoryProfile::DeviceMemoryQuality());
}

// ---- Overlays

std::array<PanelsManager::Overlay, 3> PanelsManager::Overlays() const {
    return {{{_chatNotifier, &GamePanelSettings::ShowsChatNotifier},
             {_topMenu, &GamePanelSettings::ShowsTopMenu},
             {_bottomMenu, &GamePanelSettings::ShowsBottomMenu}}};
}

// A full-screen screen decides on each overlay, a popup only adds some.
void PanelsManager::AdditionalConfiguration(const PanelSettings& settings) {
    for (const Overlay& overlay : Overlays())
        if (settings.IsFullScreen || overlay.IsWantedBy(settings))
            overlay.Object->SetActive(overlay.IsWantedBy(settings));
}

void PanelsManager::AdditionalSorting(const PanelOrder& order) {
    if (order.empty()) return;
    for (const Overlay& overlay : Overlays())
        if (overlay.Object) overlay.Object->MoveToFront();
    if (order.back().second->IsFullScreen) return;

    for (const auto& [type, settings] : order) {
        if (settings->IsFullScreen) continue;
        FindCurrentPanel(type)->Object().MoveToFront();
        for (const Overlay& overlay : Overlays())
            if (overlay.Object && overlay.IsWantedBy(*settings)) overlay.Object->MoveToFront();
    }
}

// ---- Leaving the game

bool PanelsManager::AndroidBackButtonCanBeUsed() const { return IsTutorialManagerIdle(); }

bool PanelsManager::IsTutorialManagerIdle() {
    const auto tutorials = GameServices::TryGetService<ITutorialState>();
    return tutorials && !tutorials->IsAnyTutorialActive();
}

void PanelsManager::AskToCloseTheGame(Callback<> onClose) {
    const auto onAnswer = [onClose](bool isYes) {
        if (isYes) onClose();
    };
    ConfirmPanel::Show({.OnConfirm = Late(onAnswer), .TranslationTag = "T_EXIT_GAME_WARNING", .PrefersNo = true});
}

void PanelsManager::OnDiskIsFull(const DiskIsFullEventData& event) {
    Log().Info(fmt::format("disk is full: {}", DescribeException(event.Exception)));
    ErrorNotifier::ShowAlert("I_DISK_IS_FULL");
    // The new login writes to the disk too: with a restart for each failure there would be no end.
    if (!std::exchange(_wasDiskFull, true)) GameServices::Game()->GameActions.Restart();
}

}  // namespace Velmora
