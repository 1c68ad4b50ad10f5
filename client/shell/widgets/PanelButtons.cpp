#include "client/shell/widgets/PanelButtons.h"

#include "client/guild/GuildPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/panels/QmarkPanel.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<Qmark> registeredQmark{{"OnClick", &Qmark::OnClick}};
static const Registered<SwitchToPanel> registeredSwitch{{"SwitchPanel", &SwitchToPanel::SwitchPanel}};
static const Registered<SwitchToMyGuildPanel> registeredGuildSwitch{
    {"SwitchPanel", &SwitchToMyGuildPanel::SwitchPanel}};

void Qmark::OnClick() { PanelsManager::Show(PanelType::QmarkPanel, QmarkPanel::Config{.Tag = _tag}); }

void SwitchToPanel::SwitchPanel() { PanelsManager::Show(_panelType, _tabIndex); }

void SwitchToMyGuildPanel::SwitchPanel() {
    PanelsManager::Show(PanelType::Guild, GuildPanel::Config{.GuildId = GameServices::Data()->Player.GuildId.Value});
}

}  // namespace Velmora
