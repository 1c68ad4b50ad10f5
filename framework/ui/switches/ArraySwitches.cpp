// Switches of the array shape, other than those that place an object. Only templates name them.
#include "engine/canvas/CanvasGroup.h"
#include "engine/content/Registered.h"
#include "framework/ui/scroll/ScrollRectEx.h"
#include "framework/ui/scroll/ScrollRectSnap.h"
#include "framework/ui/switches/BasicMultiSwitch.h"
#include "framework/ui/widgets/TessaneButton.h"

namespace Tessane {
namespace {

// Like the other switches here, it ignores the animation mode and applies the state at once. An
// inactive object also stops being a page of a ScrollRectSnap, so the indices of the pages after
// it move down.
class MultiSwitchGameObjectActive : public MultiSwitchWithArray<Ref<SceneObject>> {
    void SetObject(const Ref<SceneObject>& object, bool isOn, MultiSwitchAnimationMode) override {
        object->SetActive(isOn);
    }
};
const Registered<MultiSwitchGameObjectActive> gameObjectActive;

// Where an object has several components, name the class too: "Icon:Animator".
class MultiSwitchComponentEnabled : public MultiSwitchWithArray<Ref<Component>> {
    // The object itself stays active, and so do its other components.
    void SetObject(const Ref<Component>& component, bool isOn, MultiSwitchAnimationMode) override {
        component->SetEnabled(isOn);
    }
};
const Registered<MultiSwitchComponentEnabled> componentEnabled;

// Hides a group while its object stays active, so it remains a page where a ScrollRectSnap counts
// it.
class MultiSwitchCanvasGroup : public MultiSwitchWithArray<Ref<CanvasGroup>> {
    void SetObject(const Ref<CanvasGroup>& group, bool isOn, MultiSwitchAnimationMode) override {
        group->SetAlpha(isOn ? 1 : 0);
        // Alpha alone would leave an invisible group that still takes touches, so both input
        // settings follow it.
        group->SetInteractable(isOn);
        group->SetBlocksRaycasts(isOn);
    }
};
const Registered<MultiSwitchCanvasGroup> canvasGroup;

class MultiSwitchButtonInteractable : public MultiSwitchWithArray<Ref<TessaneButton>> {
    void SetObject(const Ref<TessaneButton>& button, bool isOn, MultiSwitchAnimationMode) override {
        button->SetInteractable(isOn);
    }
};
const Registered<MultiSwitchButtonInteractable> buttonInteractable;

// The reverse of the switch above, for example for tabs: the button of the open tab is the one
// that cannot be pressed.
class MultiSwitchButtonNotInteractable : public MultiSwitchWithArray<Ref<TessaneButton>> {
    void SetObject(const Ref<TessaneButton>& button, bool isOn, MultiSwitchAnimationMode) override {
        button->SetInteractable(!isOn);
    }
};
const Registered<MultiSwitchButtonNotInteractable> buttonNotInteractable;

class MultiSwitchCanvasGroupAlpha : public MultiSwitchWithArray<float> {
    void SetObject(const float& alpha, bool isOn, MultiSwitchAnimationMode) override {
        // The entries are values for one shared group, so a call for an entry that is off must not
        // write: with 1 and 0.5 it would overwrite the chosen alpha.
        if (isOn) _canvasGroup->SetAlpha(alpha);
    }
    Ref<CanvasGroup> _canvasGroup = Field("_canvasGroup", SameObject);
};
const Registered<MultiSwitchCanvasGroupAlpha> canvasGroupAlpha;

// Both are optional, and a missing one is passed on as none: an entry with neither detaches the
// view from both parents.
struct ScrollRectSetupData {
    Ref<ScrollRectEx> ParentScroll = Field("_parentScroll", Optional);
    Ref<ScrollRectSnap> ParentSnap = Field("_parentSnap", Optional);
};

class MultiSwitchParentScrollParentSnap : public MultiSwitchWithArray<ScrollRectSetupData> {
    void SetObject(const ScrollRectSetupData& setup, bool isOn, MultiSwitchAnimationMode) override {
        // As with the alpha, the entries share one target, and only the one that is on may set it.
        // The parent with the normal scroll is not touched, and a drag already handed on keeps its
        // old parents.
        if (!isOn) return;
        _targetScrollRect->SetParentScroll(setup.ParentScroll);
        _targetScrollRect->SetParentSnap(setup.ParentSnap);
    }
    Ref<ScrollRectEx> _targetScrollRect = Field("_targetScrollRect", SameObject);
};
const Registered<MultiSwitchParentScrollParentSnap> parentScrollParentSnap;

}  // namespace
}  // namespace Tessane
