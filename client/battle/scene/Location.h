#pragma once
#include "engine/scene/Component.h"

namespace Velmora {

// On the root of a backdrop: where the heroes stand, and the sign that names the line.
class Location : public Component {
public:
    static int PointsOfLine(int lineIndex);  // what it is worth; 0 until the server has told
    void Setup(int lineIndex);

    std::vector<Ref<SceneObject>> Team1 = Field("_team1"), Team2 = Field("_team2");
    Ref<SceneObject> MyHero = Field("_myHero", Optional);

private:
    Ref<Label> _lineNumber = Field("_lineNumber", Optional), _linePoints = Field("_linePoints", Optional);
};

}  // namespace Velmora
