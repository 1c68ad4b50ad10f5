#include "client/battle/scene/BattleLocationBase.h"
#include "client/battle/scene/BattlePlayerVisualization.h"
#include "engine/content/Registered.h"
#include "framework/ui/texts/TextSetter.h"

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
        // A figure comes into sight when it is dressed, of which nobody tells.
        Run(Every(0.2, [this] { OnCameraMove(); }));
    }

    void Show(const BattleHeroesUpdatedEventData& teams) {
        _sides[0].Fighters = teams.Team1;
        _sides[1].Fighters = teams.Team2;
        for (const Side& side : _sides) {
            // By figure, not by rank: the player has one however far behind he is.
            std::size_t used = 0;
            for (const BattleData::Fighter& fighter : side.Fighters) {
                if (used == side.Plates.size()) break;
                if (const auto hero = _location->GetFighter(fighter.Id))
                    side.Plates[used++]->Setup(&fighter, hero->BattleHeroPosition());
            }
            for (; used < side.Plates.size(); ++used) side.Plates[used]->Setup(nullptr, nullptr);
            Count(side);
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
