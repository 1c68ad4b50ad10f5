#pragma once
#include "engine/scene/Component.h"

namespace Velmora {

// The two scores of a line, and the bar between them. Widgets/Battle/Scores has the product's own.
class BattleScores : public Component {
public:
    virtual void SetScores(std::int64_t myTeamScore, std::int64_t enemyTeamScore, bool instant) = 0;

protected:
    static float ShareOf(std::int64_t myTeamScore, std::int64_t enemyTeamScore);  // a half while nobody has scored
};

}  // namespace Velmora
