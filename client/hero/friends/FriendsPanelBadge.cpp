#include "client/hero/friends/FriendsPanel.h"

#include "client/shell/SocialNetwork.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

// Tells of a reward for friends that waits, or else of friends whom the player has not seen in the list.
class FriendsPanelBadge : public Component {
    void OnEnable() override {
        Listen<Bridge::Player>(&FriendsPanelBadge::Refresh);
        Listen<FriendsPanelSeenEventData>(&FriendsPanelBadge::Refresh);
        Listen<Bridge::FacebookFriends>(&FriendsPanelBadge::Refresh);
        FriendsPanel::GetFriends();
        Refresh();
    }

    void Refresh() {
        const Bridge::Root& data = *GameServices::Data();
        const bool isOn = data.StaticGameSettings.FriendsTabEnabled.Value && SocialNetwork::IsLinkedAndLoggedIn();
        const FriendsProgress progress = FriendsProgressOf(data);
        const int unseen = progress.Friends - GameServices::LocalData()->SeenFriendsCount.Get();
        _rewardToClaimSwitch->SetState(isOn && progress.CanClaim);
        _newFriendsSwitch->SetState(isOn && !progress.CanClaim && unseen > 0);
        _newFriendsCount->SetText(unseen);
    }

    Ref<MultiSwitch> _newFriendsSwitch = Field("_newFriendsSwitch");
    Ref<MultiSwitch> _rewardToClaimSwitch = Field("_rewardToClaimSwitch");
    Ref<TextSetter> _newFriendsCount = Field("_newFriendsCount");
};

static const Registered<FriendsPanelBadge> registered;

}  // namespace Velmora
