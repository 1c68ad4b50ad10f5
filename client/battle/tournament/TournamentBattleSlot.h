#pragma once
#include "client/battle/home/BattleSlot.h"
#include "client/battle/tournament/TournamentBanner.h"
#include "client/battle/tournament/TournamentName.h"

namespace Velmora {

// A tournament battle in the home screen's lists: a battle's slot on the tournament's banner, headed by its stage.
class TournamentBattleSlot : public BattleSlot {
public:
    void Setup(const StaticTournamentPointer& tournament, std::shared_ptr<const Bridge::Battle> battle,
               Callback<> onTimerEnded);

private:
    PanelType PreviewType() const override { return PanelType::TournamentBattlePreview; }
    void ShowHeadline(TextSetter& headline, const Bridge::Battle& battle) override;
    void ShowState(BattleState state) override;
    void UpdateBanner(TournamentBanner& banner) const;

    Ref<TournamentName> _name = Field("_name");
    Ref<TournamentBannerLoader> _bannerLoader = Field("_bannerLoader");
    std::optional<Material> _grayScaleMaterial = Field("_grayScaleMaterial").As<std::optional<Material>>();

    BattleState _state = BattleState::Upcoming;
};

}  // namespace Velmora
