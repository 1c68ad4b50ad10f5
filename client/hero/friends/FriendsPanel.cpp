#include "client/hero/friends/FriendsPanel.h"

#include "client/hero/friends/FriendSlot.h"
#include "client/shell/SocialNetwork.h"
#include "client/shell/stats/FlyIn.h"
#include "engine/content/Registered.h"
#include "framework/ui/links/SharingUtils.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

static const Registered<FriendsPanel> registered{{"ClaimFriendsReward", &FriendsPanel::ClaimFriendsReward},
                                                 {"OnClickInviteViaFacebook", &FriendsPanel::OnClickInviteViaFacebook},
                                                 {"OnClickInvite", &FriendsPanel::OnClickInvite}};

void FriendsPanel::GetFriends() {
    const Bridge::Player& player = GameServices::Data()->Player;
    const auto facebook = GameServices::TryGetService<IFacebook>();
    if (!player.IsConnectedToFacebook())
        return Services::Log().Info("player not connected to facebook, not getting friends");
    if (!facebook) return;
    if (!facebook->IsLoggedIn()) return Services::Log().Info("player not logged in to facebook, not getting friends");

    Gameplay& game = *GameServices::Game();
    if (game.FriendsSentFor == player.Id.Value) return game.SocialActions.SendFacebookFriends({});
    // A list that is unchanged on this device is still new to the server if it was fetched for another player.
    const auto send = [id = player.Id.Value](bool /*changed*/, const std::vector<std::string>& friends) {
        if (GameServices::Data()->Player.Id.Value != id) return;
        if (!friends.empty()) GameServices::Game()->FriendsSentFor = id;
        GameServices::Game()->SocialActions.SendFacebookFriends(friends);
    };
    facebook->GetFriends(/*forceRefresh=*/false, WithoutOwner(send));
}

void FriendsPanel::OnEnable() {
    Listen<Bridge::FacebookFriends>(&FriendsPanel::Refresh);
    RequestRefreshedData();
}

void FriendsPanel::RequestRefreshedData() {
    GetFriends();
    Refresh();
}

void FriendsPanel::Refresh() {
    ShowFriends();
    const FriendsProgress progress = FriendsProgressOf(*GameServices::Data());
    _nextReward = progress.Next;
    _friends->SetText(std::min(progress.Friends, progress.Required.value_or(progress.Friends)), progress.Required);
    _progressBar->SetValue(_nextReward ? static_cast<float>(progress.Friends) / *progress.Required : 1);
    _canBeClaimedSwitch->SetState(progress.CanClaim);
    _allRewardsClaimedSwitch->SetState(!_nextReward);

    const ItemConfigs items = _nextReward ? _nextReward->Reward.Get() : ItemConfigs{};
    for (std::size_t i = 0; i < _rewardSlots.size(); ++i) {
        if (i < items.size()) _rewardSlots[i]->Setup(items[i].get());
        _rewardSlots[i]->Object().Parent()->SetActive(i < items.size());
    }
}

void FriendsPanel::ShowFriends() {
    const Bridge::Root& data = *GameServices::Data();
    std::vector<std::int64_t> friends;
    if (data.Player.IsConnectedToFacebook() && data.FacebookFriends.Present()) {
        for (const auto& [playerId, socialId] : data.FacebookFriends) friends.push_back(playerId);
        GameServices::LocalData()->SeenFriendsCount.Set(static_cast<int>(friends.size()));
    }
    _slots->RebuildSlots(friends, &FriendSlot::Setup);
    _hasFriendsSwitch->SetState(!friends.empty());
}

void FriendsPanel::ClaimFriendsReward() {
    if (!_nextReward) return;
    _canBeClaimedSwitch->SetState(false);
    const auto answered = [this, reward = _nextReward](bool success) {
        if (success) AnimateReward(*reward);
        Refresh();
    };
    GameServices::Game()->SocialActions.ClaimFacebookFriendsReward(_nextReward->RewardNo.Value,
                                                                   LateUntilDisabled(answered));
}

void FriendsPanel::AnimateReward(const Bridge::FacebookFriendsReward& reward) {
    const ItemConfigs items = reward.Reward.Get();
    for (std::size_t i = 0; i < items.size(); ++i) {
        const Vector2 start = i < _rewardSlots.size() ? _rewardSlots[i]->Object().WorldPosition() : Vector2{};
        if (items[i]->As<EnergyItemConfig>()) FlyIn::Now(start, {Stat::Energy});
        if (items[i]->As<XpItemConfig>()) FlyIn::Now(start, {Stat::Xp});
        if (items[i]->As<GemItemConfig>()) FlyIn::Now(start, {Stat::Gems});
    }
}

void FriendsPanel::OnClickInviteViaFacebook() {
    const auto facebook = GameServices::TryGetService<IFacebook>();
    const std::string& link = GameServices::Data()->StaticGameSettings.ShareLink.Value;
    if (facebook && !link.empty()) facebook->ShareLink(link);
}

void FriendsPanel::OnClickInvite() {
    const Bridge::StaticGameSettings& settings = GameServices::Data()->StaticGameSettings;
    if (settings.Present()) SharingUtils::Share(settings.ShareTitle.Value, settings.ShareLink.Value);
}

}  // namespace Velmora
