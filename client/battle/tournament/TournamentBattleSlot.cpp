/*
 * Puts a battle's slot on its tournament's banner and keeps the two in step. State and banner may
 * come in either order: ShowState stores the state and updates a banner that is there, and the
 * load callback applies the stored state to a new one.
 */
#include "client/battle/tournament/TournamentBattleSlot.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<TournamentBattleSlot> registered;

namespace {

constexpr float EndedBannerAlpha = 20 / 255.0f;

}  // namespace

void TournamentBattleSlot::Setup(const StaticTournamentPointer& tournament,
                                 std::shared_ptr<const Bridge::Battle> battle, Callback<> onTimerEnded) {
    // The id is read before the next line moves the battle away.
    _name->Setup(battle->Id);
    BattleSlot::Setup(std::move(battle), std::move(onTimerEnded));
    _bannerLoader->Show(tournament, Late([this](TournamentBanner& banner) { UpdateBanner(banner); }));
}

void TournamentBattleSlot::ShowHeadline(TextSetter& headline, const Bridge::Battle& battle) {
    headline.Setup(BannerTagOfBattle(GameServices::Data()->TournamentBattles, battle.Id));
    headline.SetText();
}

void TournamentBattleSlot::ShowState(BattleState state) {
    BattleSlot::ShowState(state);
    _state = state;
    if (const auto banner = _bannerLoader->ItemInstance()) UpdateBanner(*banner);
}

void TournamentBattleSlot::UpdateBanner(TournamentBanner& banner) const {
    // The banner's enum has FutureTournament in front, hence the shift by one: a battle state of 0
    // becomes 1, NotStarted.
    banner.Setup(static_cast<TournamentBanner::State>(static_cast<int>(_state) + 1));
    if (!banner.Background || !_grayScaleMaterial) return;
    const bool hasEnded = _state == BattleState::Ended;
    // Having a material marks the ended look, so nothing is done when that already agrees with the
    // state.
    if (hasEnded == banner.Background->GetMaterial().has_value()) return;  // a new material redraws the whole picture
    banner.Background->SetMaterial(hasEnded ? _grayScaleMaterial : std::nullopt);
    banner.Background->SetAlpha(hasEnded ? EndedBannerAlpha : 1);
}

}  // namespace Velmora
