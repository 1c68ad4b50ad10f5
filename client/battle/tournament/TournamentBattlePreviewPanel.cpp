/*
 * Draws a tournament battle on its downloaded ground. ShowBattle first sees to it that the right
 * ground is requested, then fills the instance if there is one. A download that lands later asks
 * for a Redraw.
 */
#include "client/battle/tournament/TournamentBattlePreviewPanel.h"

#include "client/battle/tournament/TournamentBattleLocationPreview.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<TournamentBattlePreviewPanel> registered;

void TournamentBattlePreviewPanel::Setup(const PanelConfig& config, int tabIndex) {
    _battleLocationPreviewId.reset();  // a download that has failed gets another try
    BattlePreviewPanelBase::Setup(config, tabIndex);
}

void TournamentBattlePreviewPanel::ShowBattle(const std::shared_ptr<const Bridge::Battle>& battle,
                                              std::span<const BattleData> updates) {
    LoadBackground();  // the battle may only now tell its tournament
    const auto location = _loader->ItemInstance();
    if (location) location->RefreshSlots(battle, updates, Shown().IsPreview);
    _loading->SetState(!location || !IsBattleLoaded());
}

void TournamentBattlePreviewPanel::LoadBackground() {
    const auto tournament = TournamentOfBattle(*GameServices::Data(), Shown().BattleId);
    const std::uint64_t id = _loader->GetFileId(tournament);
    // The exchange stores the new id and compares the old one, so a repeated id starts no second
    // load. An empty optional differs even from 0, so the first call after Setup gets through.
    if (std::exchange(_battleLocationPreviewId, id) == id) return;
    if (!tournament) return _loader->Clear();
    _loader->LoadBundleAsync(tournament, Late([this](TournamentBattleLocationPreview&) { Redraw(); }));
}

}  // namespace Velmora
