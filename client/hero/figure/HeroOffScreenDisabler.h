#pragma once
#include "engine/scene/Component.h"
#include "game/model/player/PlayerGender.h"

namespace Velmora {

class HeroRenderer;

// Switches a rigged figure off while it is out of sight. A figure begins to dress when it is switched
// on, so in each frame only one undressed figure of a group is switched on.
class HeroOffScreenDisabler : public Component {
public:
    bool IsOffScreen() const;

    // While it is forced, or has no gender, it leaves the figure alone.
    void ForceEnable() { Force(true); }
    void ForceDisable() { Force(false); }
    void ClearForced() { _forced = false; }
    void SetGender(std::optional<PlayerGender> gender);  // with one, the figure is off until the next frame decides

protected:
    void OnUpdate() override;

private:
    void Force(bool isOn);
    bool TakeTurnOfGroup();

    Ref<SceneObject> _collider = Field("_collider", SameObject);  // its rectangle is what must be in sight
    Ref<HeroRenderer> _heroRenderer = Field("_heroRenderer", Optional);
    Ref<Camera> _camera = Field("_camera", Optional);  // without one: the window
    bool _forced = Field("_forced");
    std::string _activateGroup = Field("_activateGroup");
    std::optional<PlayerGender> _gender = PlayerGender::Male;
};

}  // namespace Velmora
