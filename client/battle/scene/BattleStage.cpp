#include "engine/content/Registered.h"

namespace Velmora {

// Carries backdrop and heroes. The main camera cannot move, so this goes the opposite way to the view.
class BattleStage final : public Component {
public:
    void FollowView() { Object().SetLocalPosition(-Object().Parent()->FromWorld(_view->WorldPosition())); }

private:
    void OnUpdate() override { FollowView(); }

    Ref<SceneObject> _view = Field("_view");
};

static const Registered<BattleStage> registered{{"FollowView", &BattleStage::FollowView}};

}  // namespace Velmora
