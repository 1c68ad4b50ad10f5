#include "client/battle/line/ScoringUsers.h"
#include "client/shell/players/UserAvatar.h"
#include "engine/content/Registered.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

class ScoringUser final : public Component {
public:
    void Setup(std::int64_t userId, std::int64_t score) {
        _avatar->Setup(userId);
        _score->SetText(score);
    }

private:
    Ref<UserAvatar> _avatar = Field("_avatar");
    Ref<TextSetter> _score = Field("_score");
};

// A plain list, in which each scorer stays for a second.
class BasicScoringUsers final : public ScoringUsers {
    void UpdateSlots(Team team, const std::vector<ScoreData>& data) override {
        if (!data.empty() && data.back().Id > _newestId) {
            _newestId = data.back().Id;
            Run(After(1, [this, id = _newestId] { RemoveElement(id); }));
        }
        (team == Team::Allies ? _team1 : _team2)
            ->RebuildSlots(static_cast<int>(data.size()),
                           [&](ScoringUser& slot, int index) { slot.Setup(data[index].UserId, data[index].Score); });
    }

    Ref<Slots> _team1 = Field("_team1"), _team2 = Field("_team2");
    int _newestId = 0;
};

static const Registered<ScoringUser> registeredSlot;
static const Registered<BasicScoringUsers> registered;

}  // namespace Velmora
