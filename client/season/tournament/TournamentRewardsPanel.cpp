/*
 * Fills the panel with the rewards of the running tournament each time it is enabled. OnEnable
 * goes from the active tournament to its static entry, takes the entry's type, and looks up one
 * reward per type and place. Place::Show then draws one row from that reward. A lookup that finds
 * nothing doesn't end the method, so the rows are written anew on each enabling. The energy for
 * battles comes from the constants here, not from the tournament's data.
 */
#include "client/shell/GameServices.h"
#include "client/shell/panels/GamePanel.h"
#include "client/shell/rewards/ShowItems.h"
#include "engine/content/Registered.h"
#include "framework/assets/AssetImage.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"

#include <array>

namespace Velmora {

namespace {

constexpr std::uint64_t BattleWonEnergy = 50, BattleLostEnergy = 25;

}  // namespace

// What the first four places of the running tournament win, and what each of its battles brings.
class TournamentRewardsPanel final : public GamePanel {
public:
    PanelType Type() const override { return PanelType::TournamentRewards; }

protected:
    void OnEnable() override;

private:
    struct Place {
        void Show(int number, const Bridge::StaticTournamentReward* entry) const;  // may be null

        Ref<Slots> Rewards;
        Ref<TextSetter> Number;
        Ref<AssetImage> Trophy;
    };

    // The order matters: OnEnable numbers the rows by their position, so the first element is
    // place 1 and the last is place 4.
    std::array<Place, 4> _places{{{Field("_1placeRewards"), Field("_label1"), Field("_trophy1Image")},
                                  {Field("_2placeRewards"), Field("_label2"), Field("_trophy2Image")},
                                  {Field("_3placeRewards"), Field("_label3"), Field("_trophy3Image")},
                                  {Field("_4placeRewards"), Field("_label4"), {}}}};
    Ref<Slots> _battleWonRewards = Field("_battleWonRewards"), _battleLostRewards = Field("_battleLostRewards");
};

static const Registered<TournamentRewardsPanel> registered;

void TournamentRewardsPanel::OnEnable() {
    const Bridge::Root& data = *GameServices::Data();
    const auto tournament = data.Tournaments.GetActive(GameServices::GetCurrentTimestamp());
    // Without an active tournament the lookup runs with id 0, so the rows below still go through
    // the same path.
    const auto entry = data.StaticTournaments.Get(tournament ? tournament->StaticId.Value : 0);
    const std::string kind = entry ? entry->Type.Value : "";
    for (int number = 1; const Place& place : _places) {
        // Show gets a bare pointer and uses it only during the call; it must not be stored.
        place.Show(number, data.StaticTournamentRewards.Get(kind, number).get());
        ++number;
    }
    ShowItems(*_battleWonRewards, {std::make_shared<EnergyItemConfig>(BattleWonEnergy)});
    ShowItems(*_battleLostRewards, {std::make_shared<EnergyItemConfig>(BattleLostEnergy)});
}

void TournamentRewardsPanel::Place::Show(int number, const Bridge::StaticTournamentReward* entry) const {
    Number->SetText(number);
    // Without an entry the row gets an empty list, which replaces what an earlier enabling put
    // there.
    ShowItems(*Rewards, entry ? entry->Reward.Get() : ItemConfigs());
    const auto trophy = entry ? GameServices::Data()->StaticTrophies.Get(entry->Reward.StaticTrophyId.Value) : nullptr;
    if (trophy)
        Trophy->LoadAssetAsync(trophy->AssetId.Value);
    else
        Trophy->Clear();
}

}  // namespace Velmora
