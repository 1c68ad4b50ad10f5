#pragma once
#include "engine/scene/Component.h"

namespace Engine {

// Fades a part of the screen, or takes the pointer away from it. Alpha multiplies down the tree, and a single group
// that says no is enough for all below it. With each change, the enabled components on its object and below get
// OnCanvasGroupChanged.
class CanvasGroup : public Component {
public:
    static bool AllowInteraction(const SceneObject& object);  // no group on it or above forbids it

    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha);
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool interactable);
    bool BlocksRaycasts() const { return _blocksRaycasts; }  // false: the pointer goes through
    void SetBlocksRaycasts(bool blocks);

    void Affect(Visual& visual) const override;

protected:
    void OnEnable() override { TellOfChange(); }
    void OnDisable() override { TellOfChange(); }

private:
    void TellOfChange();

    float _alpha = Field("_alpha", 1.0f);
    bool _interactable = Field("_interactable", true);
    bool _blocksRaycasts = Field("_blocksRaycasts", true);
};

}  // namespace Engine
