#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {
class MultiSwitch;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

class GuildBanner;
class RewardTooltip;
class UserAvatar;

// One place in the season's ranking of players, and what it wins. Its template is Widgets/Season/PlayerRow.
class PlayerSeasonRankingSlot : public Component {
public:
    // `showRewards` opens its rewards. `onRewardsShowed` gets the place whenever they open.
    void Setup(int place, std::int64_t playerId, bool isMyPlayer, bool showRewards, Callback<int> onRewardsShowed);
    void DisableRewardsTooltip(int slotNo);  // unless that is its own place

private:
    Ref<TextSetter> _place = Field("_place");
    Ref<UserAvatar> _avatar = Field("_avatar");
    Ref<MultiSwitch> _isKnownSwitch = Field("_isKnownSwitch");  // an avatar without a player keeps its last face
    Ref<Label> _userName = Field("_userName", Optional);
    Ref<GuildBanner> _guildBanner = Field("_guildBanner", Optional);
    Ref<TextSetter> _points = Field("_points");
    Ref<MultiSwitch> _placeSwitch = Field("_placeSwitch", Optional);
    Ref<MultiSwitch> _myPlayer = Field("_myPlayer");
    Ref<MultiSwitch> _hasRewardsSwitch = Field("_hasRewardsSwitch", Optional);
    Ref<RewardTooltip> _rewards = Field("_rewards", Optional);
};

}  // namespace Velmora
