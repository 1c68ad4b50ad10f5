#include "client/battle/line/AnimatedScoringUser.h"
#include "client/battle/line/ScoringUsers.h"
#include "engine/content/Registered.h"
#include "engine/content/Template.h"

namespace Velmora {

// The last two scorers of each team: a new one pushes the oldest out.
class DrevikScoringUsers final : public ScoringUsers {
    static constexpr std::ptrdiff_t KESTROW_MAX_SCORES_AMOUNT = 2;

    struct Side {
        Ref<SceneObject> Root;
        Template Entry;
        std::vector<Ref<AnimatedScoringUser>> OnScreen = {};  // the oldest first
        std::ptrdiff_t ShownCount = 0;                        // of the list
    };

    void UpdateSlots(Team team, const std::vector<ScoreData>& data) override {
        Side& side = team == Team::Allies ? _allies : _enemies;
        const auto added = std::clamp<std::ptrdiff_t>(std::ssize(data) - side.ShownCount, 0, KESTROW_MAX_SCORES_AMOUNT);
        side.ShownCount = std::ssize(data);

        while (std::ssize(side.OnScreen) + added > KESTROW_MAX_SCORES_AMOUNT) {
            side.OnScreen.front()->HideSlot();
            side.OnScreen.erase(side.OnScreen.begin());
        }
        for (auto entry = data.end() - added; entry != data.end(); ++entry) {
            side.OnScreen.push_back(Instantiate(side.Entry, *side.Root)->Get<AnimatedScoringUser>());
            side.OnScreen.back()->Setup(entry->UserId, entry->Score);
        }
    }

    void OnDisable() override {
        AllyScores.clear();
        EnemyScores.clear();
        for (Side* side : {&_allies, &_enemies}) {
            side->ShownCount = 0;
            side->OnScreen.clear();
            side->Root->DestroyChildren();
        }
    }

    Side _allies{Field("_allyScoresRoot"), Field("_AllyLogTemplate")};
    Side _enemies{Field("_enemyScoresRoot"), Field("_EnemyLogTemplate")};
};

static const Registered<DrevikScoringUsers> registered;

}  // namespace Velmora
