#pragma once
#include "client/battle/GuildPair.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

class HeroAvatar;
class HeroRenderer;
class UserAvatar;

// The champion and the tank of a battle that has ended, each with their score and the player's own.
class BattleSummaryChampionAndTankInfo : public Component {
public:
    void Setup(const Bridge::Gift& gift, const BattleSides& sides);

private:
    struct Card {
        void ShowPlayer(std::int64_t playerId) const;
        void ShowSide(std::int64_t guildId, const BattleSides& sides) const;  // after ShowPlayer

        Ref<UserAvatar> Picture;
        Ref<GuildBanner> Banner;
        Ref<TextSetter> Name;
        Ref<HeroRenderer> Figure;
        Ref<HeroAvatar> Portrait;     // where there is no figure
        Ref<MultiSwitch> SideSwitch;  // 1: they fought for the first guild
        Ref<TextSetter> Score, MyScore;
    };

    Card _champion{Field("_championUserAvatar"),
                   Field("_championGuildBanner", Optional),
                   Field("_championName"),
                   Field("_championHeroRenderer", Optional),
                   Field("_championAvatar", Optional),
                   Field("_championSideSwitch"),
                   Field("_championScore"),
                   Field("_myScoreChampion")};
    Card _tank{Field("_tankUserAvatar"),
               Field("_tankGuildBanner", Optional),
               Field("_tankName"),
               Field("_tankHeroRenderer", Optional),
               Field("_tankAvatar", Optional),
               Field("_tankSideSwitch"),
               Field("_tankScore"),
               Field("_myScoreTank")};
    Ref<MultiSwitch> _tankSwitch = Field("_tankSwitch");
};

}  // namespace Velmora
