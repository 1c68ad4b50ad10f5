#pragma once
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

namespace Bridge {
class Battle;
}
class GuildBanner;

// Says to which guild a line has gone, or that its battle is no longer known. Once the whole battle is over, it says
// who has won that, and leads on to the reward when it comes, or else home. Its template is Widgets/Battle/LineOutcome.
class LineOutcome : public Component {
public:
    void Setup(const Bridge::Battle& battle, int lineIndex, std::int64_t winnerId);  // guild 0: to neither
    void SetupForgotten();
    void ClaimReward();

protected:
    void OnEnable() override;

private:
    enum class Result { Draw, Won, Forgotten };

    void ShowWinner(std::int64_t guildId);
    void ShowReward();

    Ref<MultiSwitch> _result = Field("_result");
    Ref<TextSetter> _outpost = Field("_outpost");
    Ref<GuildBanner> _banner = Field("_banner");
    Ref<Label> _winner = Field("_winner");

    Ref<MultiSwitch> _isBattleOver = Field("_isBattleOver");
    Ref<MultiSwitch> _hasReward = Field("_hasReward");
    Ref<TextSetter> _lineWinner = Field("_lineWinner");
    Ref<TextSetter> _score1 = Field("_score1"), _score2 = Field("_score2");

    std::int64_t _battleId = 0;
};

}  // namespace Velmora
