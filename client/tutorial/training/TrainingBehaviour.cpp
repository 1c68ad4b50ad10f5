/*
 * Overwrites player ids in the bridge's data whenever a battle move or a gift selection arrives.
 * Until Setup has handed over the training's data, both handlers leave everything as it is.
 */
#include "client/tutorial/training/TrainingBehaviour.h"

#include "client/shell/GameServices.h"
#include "client/shell/players/HeroLooks.h"
#include "engine/base/Chance.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<TrainingBehaviour> registered;

void TrainingBehaviour::OnEnable() {
    Listen<Bridge::BattleMove>(&TrainingBehaviour::ChooseOpponent);
    Listen<Bridge::GiftSelect>(&TrainingBehaviour::ChooseReceivers);
}

// Picks at random among the opponents who own a line, and falls back to the dummy if there are
// none. Without a crit nothing is written.
void TrainingBehaviour::ChooseOpponent() {
    Bridge::CritResult& crit = GameServices::Data()->BattleMove.CritResult;
    if (!_data || !crit.Present()) return;
    std::vector<std::int64_t> owners;
    for (const BattleData::Fighter& fighter : _data->Team2)
        if (fighter.LineOwner) owners.push_back(fighter.Id);
    crit.OpponentId.Set(owners.empty() ? HeroLooks::DummyId : owners[Chance::Below(owners.size())]);
}

void TrainingBehaviour::ChooseReceivers() {
    constexpr std::int64_t Receivers[] = {-3, -2, -4};  // the guild master in the middle
    if (!_data) return;
    Bridge::GiftSelect& gifts = GameServices::Data()->GiftSelect;
    // Stops at the shorter of the two lists, so gifts beyond the third keep their ids.
    for (std::size_t i = 0; i < std::min(gifts.Size(), std::size(Receivers)); ++i) gifts[i].PlayerId.Set(Receivers[i]);
}

}  // namespace Velmora
