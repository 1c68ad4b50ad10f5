#pragma once
#include "client/shell/players/UserAvatar.h"

namespace Velmora {

class BossEventRankingPreviewSlot final : public Component {
public:
    void Setup(std::int64_t id, std::int64_t place);  // with id 0 it is off
    void Move(float x, bool initialSetup);

private:
    Ref<UserAvatar> _avatar = Field("_avatar");
    Ref<Label> _place = Field("_place");
    Ref<MultiSwitch> _myHeroSwitch = Field("_myHeroSwitch");
    Latest _move;
};

// A strip with the player and three neighbours of the ranking. The middle two stand between the others by their scores.
class BossEventRankingPreview final : public Component {
public:
    void Refresh(std::int64_t battleId, std::int64_t delayedScore, bool initialSetup);

private:
    // The best first.
    std::array<Ref<BossEventRankingPreviewSlot>, 4> _slots{Field("_slot1"), Field("_slot2"), Field("_slot3"),
                                                           Field("_slot4")};
};

}  // namespace Velmora
