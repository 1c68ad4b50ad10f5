/*
 * A home icon that opens the preview of the guild's current tournament battle and shows that
 * battle's stage. The battle is looked up anew at each use, and both the stage and the way in need
 * an id above 0.
 */
#include "client/battle/preview/BattlePreviewPanel.h"
#include "client/battle/tournament/TournamentHomeIconBase.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"
#include "game/runtime/rules/TournamentRules.h"

namespace Velmora {

namespace {

// Depends on the player's guild and on the current time, so two calls can give different battles.
std::int64_t CurrentBattleId() {
    const Bridge::Root& data = *GameServices::Data();
    return data.BattleLog.GetCurrentTournamentBattle(data.Player.GuildId.Value, GameServices::GetCurrentTimestamp());
}

}  // namespace

// Leads to the tournament battle of the player's guild, and names its stage.
class TournamentHomeIcon final : public TournamentHomeIconBase {
public:
    void Refresh() override {
        // The base sets Tournament, which the check below reads, so it has to run first.
        TournamentHomeIconBase::Refresh();
        if (!AreMetRequirements()) return;
        _stage->Setup(ShortTagOfBattle(GameServices::Data()->TournamentBattles, CurrentBattleId()));
        _stage->SetText();
    }

    void EnterTournament() {
        // Checked again here, since the current battle may have changed after the last Refresh.
        if (!AreMetRequirements()) return;
        PanelsManager::Show(PanelType::TournamentBattlePreview,
                            BattlePreviewPanel::Config{.BattleId = CurrentBattleId(), .AddObserver = true});
    }

private:
    std::uint64_t AssetId(const Bridge::StaticTournament& entry) const override { return entry.HomeIconAssetId.Value; }
    bool AreMetRequirements() const override { return Tournament && CurrentBattleId() > 0; }

    Ref<TextSetter> _stage = Field("_stage");
};

static const Registered<TournamentHomeIcon> registered{{"EnterTournament", &TournamentHomeIcon::EnterTournament}};

}  // namespace Velmora
