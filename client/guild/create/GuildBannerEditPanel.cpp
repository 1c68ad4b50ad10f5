/*
 * Lets the player compose a banner: a tab chooses the element, a slot chooses its id, and each
 * accepted change is written into the look and followed by a Refresh. The look is shared with
 * whoever opened the panel, so changes reach the opener before any Save. Save passes the look to
 * the guild actions only outside a founding, then closes. The founding variant makes its own look
 * and hands the same object to the next panel.
 */
#include "client/guild/create/GuildBannerEditPanel.h"

#include "client/guild/banner/GuildBannerDisplay.h"
#include "client/guild/banner/GuildBannerLooks.h"
#include "client/guild/create/GuildBannerLookElementBehaviour.h"
#include "client/guild/create/GuildBannerLookMenuButton.h"
#include "client/guild/create/GuildCreatePanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "engine/input/Button.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<GuildBannerEditPanel> registered{{"Save", &GuildBannerEditPanel::Save}};
static const Registered<GuildBannerCreatePanel> registeredCreate{{"NextScreen", &GuildBannerCreatePanel::NextScreen}};
static const Registered<GuildBannerLookMenuButton> registeredButton;

void GuildBannerEditPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _config = config.As<Config>();
    // A panel that is not enabled yet is drawn by OnEnable instead.
    if (IsEnabled()) Refresh();
}

void GuildBannerEditPanel::OnEnable() {
    for (const Ref<GuildBannerLookMenuButton>& tab : _buttons)
        Listen(tab->Object().Get<Button>()->OnClick, [this, element = tab->Element()] { MarkSelected(element); });
    Refresh();
}

void GuildBannerEditPanel::Refresh() {
    if (!_guildBannerLookSettings) return;
    const auto& look = _config.BannerLook;
    if (look) _guildBanner->Setup(*look, /*animate=*/true);

    for (const Ref<GuildBannerLookMenuButton>& button : _buttons) {
        // An element without any items gets no tab.
        button->Object().SetActive(!_guildBannerLookSettings->ItemsOf(button->Element()).empty());
        button->MarkSelected(button->Element() == _lastSelected);
    }
    const auto& items = _guildBannerLookSettings->ItemsOf(_lastSelected);
    // An item's id is its position in the list, so id 2 marks the third slot. Without a look, the
    // first slot is marked.
    const int selected = look ? look->GetElementId(_lastSelected) : 0;
    _slots->RebuildSlots(static_cast<int>(items.size()), [&](GuildBannerLookElementBehaviour& slot, int id) {
        slot.Setup(items[id], id == selected, _lastSelected, Late([this, id] { Select(id); }));
    });
}

void GuildBannerEditPanel::MarkSelected(GuildBannerLookElement element) {
    _lastSelected = element;
    Refresh();
}

void GuildBannerEditPanel::Select(int id) {
    // Nothing is redrawn when there is no look or ChangeElement answers false.
    if (_config.BannerLook && _config.BannerLook->ChangeElement(_lastSelected, id)) Refresh();
}

void GuildBannerEditPanel::Save() {
    if (!_config.CreateGuildMode && _config.BannerLook)
        GameServices::Game()->GuildActions.SetGuildBannerLook(*_config.BannerLook);
    Close();
}

void GuildBannerEditPanel::Close() {
    // The base closes first, and only then does the opener hear of it.
    GamePanel::Close();
    _config.OnClose();
}

void GuildBannerCreatePanel::Setup(const PanelConfig&, int tabIndex) {
    // The config passed in is ignored, and each Setup begins with a new look, so an earlier
    // founding leaves no trace in it.
    const auto look = std::make_shared<Bridge::GuildBannerLook>(GuildBannerLooks::MissingSkin);
    GuildBannerEditPanel::Setup(Config{.CreateGuildMode = true, .BannerLook = look}, tabIndex);
}

// The look can be changed from there too, and the player may come back.
void GuildBannerCreatePanel::NextScreen() {
    PanelsManager::Show(PanelType::GuildCreate, GuildCreatePanel::Config{.GuildBannerLook = _config.BannerLook,
                                                                         .OnClose = Late([this] { Refresh(); })});
}

}  // namespace Velmora
