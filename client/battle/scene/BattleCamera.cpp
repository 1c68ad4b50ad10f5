#include "engine/content/Registered.h"

namespace Velmora {

// Moves its object, the view, against the content of the scroll view that the player drags.
class BattleCamera final : public Component {
public:
    void OnScrollValueChanged() { _updatePosition = true; }

private:
    void OnEnable() override {  // each line opens on its middle
        _followTarget->SetLocalPosition({0, _followTarget->LocalPosition().Y});
        _updatePosition = true;
    }

    void OnUpdate() override {
        if (!std::exchange(_updatePosition, false)) return;
        const float x = -(_followTarget->LocalPosition().X * _scrollMultiplier);
        Object().SetLocalPosition({x, Object().LocalPosition().Y});
        _onCameraMove(x);
    }

    Ref<SceneObject> _followTarget = Field("_followTarget");
    float _scrollMultiplier = Field("_scrollMultiplier", 1.0f);
    Event<float> _onCameraMove = Field("_onCameraMove");
    bool _updatePosition = false;
};

static const Registered<BattleCamera> registered{{"OnScrollValueChanged", &BattleCamera::OnScrollValueChanged}};

}  // namespace Velmora
