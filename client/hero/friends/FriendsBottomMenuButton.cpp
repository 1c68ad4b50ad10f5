#include "client/shell/SocialNetwork.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/widgets/PanelButtons.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

// Opens the friends list, or the offer of the link that it needs.
class FriendsBottomMenuButton : public Component {
public:
    void OnClick() {
        const Bridge::StaticGameSettings& settings = GameServices::Data()->StaticGameSettings;
        if (settings.Present() && !settings.FriendsTabEnabled.Value) return;
        UncoverScreen(PanelType::FriendsPanel);
        PanelsManager::Show(SocialNetwork::IsLinkedAndLoggedIn() ? PanelType::FriendsPanel
                                                                 : PanelType::FacebookConnectPanel);
    }
};

static const Registered<FriendsBottomMenuButton> registered{{"OnClick", &FriendsBottomMenuButton::OnClick}};

}  // namespace Velmora
