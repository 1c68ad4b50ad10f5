#include "client/guild/search/GuildSearchPanel.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"

namespace Velmora {

// Leads on to the search.
class GuildAssignPanel : public GamePanel {
    PanelType Type() const override { return PanelType::GuildAssign; }
    // This screen may still count as being loaded, and a plain request would be dropped.
    void OnEnable() override { PanelsManager::ShowWithoutFail(PanelType::GuildSearch, GuildSearchPanel::Config{}); }
};

static const Registered<GuildAssignPanel> registered;

}  // namespace Velmora
