#include "client/battle/scene/BattleLocationBase.h"
#include "client/battle/scene/BattlePlayerVisualization.h"
#include "engine/content/Registered.h"
#include "framework/core/utils/Collections.h"
#include "framework/ui/texts/TextSetter.h"

#include <ranges>

namespace Velmora {

// Puts a plate over each hero of the scene, and counts the fighters of each team who are not in sight: "+2".
class BattlePlayers final : public Component {
public:
    void OnCameraMove() {
        for (const Side& side : _sides) Count(side);
    }

private:
    struct Side {
        std::vector<Ref<BattlePlayerVisualization>> Plates;
        Ref<TextSetter> Others;
        BattleData::Team Fighters = {};
    };

    void OnEnable() override {
        Listen<BattleHeroesUpdatedEventData>(&BattlePlayers::Show);
        Show({});
        // A figure comes into sight when it is dressed, and no event tells of that.
        Run(Every(0.2, [this] { OnCameraMove(); }));
    }

    void OnLateUpdate() override {
        std::vector<Ref<BattlePlayerVisualization>> runners;
        for (const Side& side : _sides)
            std::ranges::copy_if(side.Plates, std::back_inserter(runners), &BattlePlayerVisualization::IsRunning);
        for (const Side& side : _sides)
            for (const auto& plate : side.Plates) plate->GiveWayTo(runners);
    }

    void Show(const BattleHeroesUpdatedEventData& teams) {
        _sides[0].Fighters = teams.Team1;
        _sides[1].Fighters = teams.Team2;
        for (Side& side : _sides | std::views::reverse) {  // the allies' plates last, and so in front
            ShowPlates(side);
            Count(side);
        }
    }

    // A fighter who is overtaken keeps their plate, and the emoji over it.
    void ShowPlates(Side& side) {
        // By figure, not by rank: the player has one however far behind they are.
        std::vector<const BattleData::Fighter*> fighters;
        for (const BattleData::Fighter& fighter : side.Fighters)
            if (fighters.size() < side.Plates.size() && _location->GetFighter(fighter.Id)) fighters.push_back(&fighter);

        for (std::size_t rank = 0; rank < fighters.size(); ++rank) {
            const int own =
                IndexOf(side.Plates, [&](const auto& plate) { return plate->FighterId() == fighters[rank]->Id; });
            if (own >= 0) std::swap(side.Plates[rank], side.Plates[own]);
        }
        for (std::size_t rank = side.Plates.size(); rank-- > 0;) {
            const BattleData::Fighter* fighter = rank < fighters.size() ? fighters[rank] : nullptr;
            side.Plates[rank]->Setup(fighter,
                                     fighter ? _location->GetFighter(fighter->Id)->BattleHeroPosition() : nullptr);
            side.Plates[rank]->Object().MoveToFront();
        }
    }

    static void Count(const Side& side) {
        if (!side.Others) return;
        const auto inSight = std::ranges::count_if(side.Plates, [](const auto& plate) { return plate->IsVisible(); });
        const auto others = std::ssize(side.Fighters) - inSight;
        side.Others->SetText(others);
        side.Others->Object().SetActive(others > 0);
    }

    std::array<Side, 2> _sides{Side{Field("_team1"), Field("_addTeam1", Optional)},
                               Side{Field("_team2"), Field("_addTeam2", Optional)}};
    Ref<BattleLocationBase> _location = Field("_location");
};

static const Registered<BattlePlayers> registered{{"OnCameraMove", &BattlePlayers::OnCameraMove}};

}  // namespace Velmora
