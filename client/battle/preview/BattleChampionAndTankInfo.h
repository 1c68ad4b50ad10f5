#pragma once
#include "framework/ui/bars/ProgressBar.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/battle/BattleActionsBase.h"

namespace Velmora {

class GuildBanner;
class HeroAvatar;
class UserAvatar;

// A battle's champion and its tank. While the battle runs, this shows what the player still needs to become one of
// them; after its end, who they were. It turns from the one to the other by itself.
class BattleChampionAndTankInfo : public Component {
public:
    void Setup(std::shared_ptr<const Bridge::Battle> battle);              // may be null
    void SetupIfOwn(const std::shared_ptr<const Bridge::Battle>& battle);  // hidden unless the player's guild fights

protected:
    void OnEnable() override;

private:
    enum class Outcome { Running, Ours, Theirs };
    struct Title {
        Ref<MultiSwitch> ScoreSwitch = Field("_scoreSwitch");  // an Outcome
        Ref<TextSetter> Score = Field("_score"), MyScore = Field("_myScore"), Name = Field("_name");
        Ref<ProgressBar> Progress = Field("_progressBar");
        Ref<HeroAvatar> Portrait = Field("_heroAvatar");
        Ref<UserAvatar> Picture = Field("_userAvatar");
        Ref<GuildBanner> Banner = Field("_guildBanner");
        std::int64_t HolderId = 0;  // 0 while the battle runs
    };

    static void ShowScores(const Title& title, const BestScore& best, std::int64_t myScore, bool hasEnded);
    void ShowHolder(Title& title, const Bridge::Battle& battle, std::int64_t playerId);
    static void ShowGuild(const Title& title);
    Routine SetupAfterEnd(std::shared_ptr<const Bridge::Battle> battle);

    Ref<MultiSwitch> _endedSwitch = Field("_endedSwitch");
    Ref<MultiSwitch> _resultSwitch = Field("_resultSwitch");  // an Outcome; a draw is theirs
    Ref<MultiSwitch> _tankSwitch = Field("_tankSwitch");
    Title _champion = Field("_champion"), _tank = Field("_tank");

    Latest _refresh;
};

}  // namespace Velmora
