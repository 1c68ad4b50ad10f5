#pragma once
#include "client/battle/preview/BattlePreviewPanelBase.h"

namespace Velmora {

class TournamentBattleLocationPreviewLoader;

// The lines of a tournament battle. They stand on the tournament's own ground, so the screen is covered until both the
// battle and that download are there.
class TournamentBattlePreviewPanel : public BattlePreviewPanelBase {
public:
    PanelType Type() const override { return PanelType::TournamentBattlePreview; }
    void Setup(const PanelConfig& config, int tabIndex) override;

private:
    void ShowBattle(const std::shared_ptr<const Bridge::Battle>& battle, std::span<const BattleData> updates) override;
    void LoadBackground();

    Ref<TournamentBattleLocationPreviewLoader> _loader = Field("_loader");

    std::optional<std::uint64_t> _battleLocationPreviewId;  // what this showing has asked for
};

}  // namespace Velmora
