/*
 * Answers clicks by opening panels: a help text found by its tag, a configured screen, or the
 * player's own guild. Both screen buttons work in the same order: they settle on the screen,
 * uncover it, and then ask the panels manager to show it. Uncovering has to come first, as the
 * request would otherwise be skipped.
 */
#include "client/shell/widgets/PanelButtons.h"

#include "client/guild/GuildPanel.h"
#include "client/guild/search/GuildSearchPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/panels/QmarkPanel.h"
#include "client/shell/panels/ScreenRules.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<Qmark> registeredQmark{{"OnClick", &Qmark::OnClick}};
static const Registered<SwitchToPanel> registeredSwitch{{"SwitchPanel", &SwitchToPanel::SwitchPanel}};
static const Registered<SwitchToMyGuildPanel> registeredGuildSwitch{
    {"SwitchPanel", &SwitchToMyGuildPanel::SwitchPanel}};

void Qmark::OnClick() { PanelsManager::Show(PanelType::QmarkPanel, QmarkPanel::Config{.Tag = _tag}); }

void UncoverScreen(PanelType type) {
    const auto screen = PanelsManager::GetShowedPanel(type);
    // There is nothing to uncover when the screen isn't showing or is itself no full screen.
    if (!screen || !screen->Settings().IsFullScreen) return;
    // The stack runs from back to front, so the first match is the lowest such popup and a single
    // Close is enough.
    for (const PanelType stacked : GameServices::GetService<PanelsManager>()->BackStack()) {
        const auto popup = PanelsManager::GetShowedPanel(stacked);
        if (popup && !popup->Settings().IsFullScreen && popup->Settings().ShowsBottomMenu)
            return popup->Close();  // with what lies over it
    }
}

void SwitchToPanel::SwitchPanel() {
    // For a player without a guild, home is the screen where they choose one.
    const Bridge::Player& player = GameServices::Data()->Player;
    // The first screen is looked up for Main alone, with GuildId present and no tutorial active;
    // otherwise the configured type is opened as it is.
    const bool isHome = _panelType == PanelType::Main && player.GuildId.Present() && !IsAnyTutorialActive();
    const PanelType screen = isHome ? FirstScreenOf(player, _panelType) : _panelType;
    // Takes the screen that was settled on, since it may differ from the configured type.
    UncoverScreen(screen);
    if (screen == PanelType::ChooseGuildPanelV2)
        PanelsManager::Show(screen, GuildSearchPanel::Config{.ShowBottom = true});
    else
        PanelsManager::Show(screen, _tabIndex);
}

void SwitchToMyGuildPanel::SwitchPanel() {
    UncoverScreen(PanelType::Guild);
    PanelsManager::Show(PanelType::Guild, GuildPanel::Config{.GuildId = GameServices::Data()->Player.GuildId.Value});
}

}  // namespace Velmora
