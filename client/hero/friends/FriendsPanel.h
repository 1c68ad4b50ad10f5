#pragma once
#include "client/hero/friends/FriendRewardRules.h"
#include "client/shell/panels/GamePanel.h"
#include "client/shell/rewards/ItemSlot.h"
#include "framework/ui/bars/ProgressBar.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// The friends from the social network who play too, and the rewards for their number.
class FriendsPanel : public GamePanel {
public:
    // Asks the server for them. The server gets the social network's list once in a run for each player.
    static void GetFriends();

    PanelType Type() const override { return PanelType::FriendsPanel; }
    void RequestRefreshedData() override;

    void ClaimFriendsReward();
    void OnClickInviteViaFacebook();
    void OnClickInvite();

private:
    void OnEnable() override;
    void Refresh();
    void ShowFriends();
    void AnimateReward(const Bridge::FacebookFriendsReward& reward);

    Ref<ScrolledSlots> _slots = Field("_slots");
    Ref<MultiSwitch> _hasFriendsSwitch = Field("_hasFriendsSwitch");
    Ref<ProgressBar> _progressBar = Field("_progressBar");
    Ref<TextSetter> _friends = Field("_friends");
    Ref<MultiSwitch> _canBeClaimedSwitch = Field("_canBeClaimedSwitch");
    Ref<MultiSwitch> _allRewardsClaimedSwitch = Field("_allRewardsClaimedSwitch");
    std::vector<Ref<ItemSlot>> _rewardSlots = Field("_rewardSlots");  // each in a parent of its own
    std::shared_ptr<const Bridge::FacebookFriendsReward> _nextReward;
};

}  // namespace Velmora
