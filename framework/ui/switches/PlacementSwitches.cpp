// Switches that place an object: their own, unless the template names another. A state outside the list leaves it
// where it is. Only templates name them.
#include "engine/content/Registered.h"
#include "framework/ui/switches/BasicMultiSwitch.h"

namespace Tessane {
namespace {

// Turns the array shape into placement: the base class hands every entry to SetObject, and just
// the one whose index is the state gets through to Place. With three entries and state 1, entries
// 0 and 2 arrive first as off and are ignored, then entry 1 is placed.
template <class T>
class PlacementSwitch : public MultiSwitchWithArray<T> {
public:
    // The argument is the name under which a template gives the target; TransformSwitch passes a
    // different one.
    explicit PlacementSwitch(const char* field = "_rectTransform") : _object(Field(field, SameObject)) {}

protected:
    virtual void Place(SceneObject& object, const T& entry) = 0;

private:
    // Final, so that a derived class supplies Place alone and never sees the entries that are off.
    void SetObject(const T& entry, bool isOn, MultiSwitchAnimationMode) final {
        // Nothing is undone for an entry that goes off. The next placement writes over it.
        if (isOn) Place(*_object, entry);
    }

    Ref<SceneObject> _object;
};

struct AnchorPointData {
    Vector2 Min = Field("Min");
    Vector2 Max = Field("Max");
};

class MultiSwitchAnchorPoint : public PlacementSwitch<AnchorPointData> {
    void Place(SceneObject& object, const AnchorPointData& anchors) override {
        object.Placement.AnchorMin = anchors.Min;
        object.Placement.AnchorMax = anchors.Max;
    }
};
const Registered<MultiSwitchAnchorPoint> anchorPoint;

class MultiSwitchAnchoredPosition : public PlacementSwitch<Vector2> {
    void Place(SceneObject& object, const Vector2& position) override { object.Placement.Position = position; }
};
const Registered<MultiSwitchAnchoredPosition> anchoredPosition;

class MultiSwitchPivot : public PlacementSwitch<Vector2> {
    void Place(SceneObject& object, const Vector2& pivot) override { object.Placement.Pivot = pivot; }
};
const Registered<MultiSwitchPivot> pivot;

// SetOffsets takes both offsets, so the present maximum is read back and passed in again to change
// the minimum alone.
class MultiSwitchOffsetMin : public PlacementSwitch<Vector2> {
    void Place(SceneObject& object, const Vector2& offset) override {
        object.Placement.SetOffsets(offset, object.Placement.OffsetMax());
    }
};
const Registered<MultiSwitchOffsetMin> offsetMin;

// The mirror of MultiSwitchOffsetMin: here the present minimum is passed in again.
class MultiSwitchOffsetMax : public PlacementSwitch<Vector2> {
    void Place(SceneObject& object, const Vector2& offset) override {
        object.Placement.SetOffsets(object.Placement.OffsetMin(), offset);
    }
};
const Registered<MultiSwitchOffsetMax> offsetMax;

// These field names begin with an underscore and a small letter, unlike Min and Max of
// AnchorPointData, and templates have to spell them so.
struct RectTransformConfig {
    Vector2 SizeDelta = Field("_sizeDelta");
    Vector2 AnchoredPosition = Field("_anchoredPosition");
};

// Writes Position just as MultiSwitchAnchoredPosition does, so if both drive one object, the one
// applied last wins.
class MultiSwitchRectTransformDimensions : public PlacementSwitch<RectTransformConfig> {
    void Place(SceneObject& object, const RectTransformConfig& config) override {
        object.Placement.Size = config.SizeDelta;
        object.Placement.Position = config.AnchoredPosition;
    }
};
const Registered<MultiSwitchRectTransformDimensions> rectTransformDimensions;

struct TransformSwitch : PlacementSwitch<Vector2> {
    TransformSwitch() : PlacementSwitch("_transform") {}
};

class MultiSwitchLocalPosition : public TransformSwitch {
    void Place(SceneObject& object, const Vector2& position) override { object.SetLocalPosition(position); }
};
const Registered<MultiSwitchLocalPosition> localPosition;

// The position is set once, at the change of state; nothing here holds the object there
// afterwards.
class MultiSwitchWorldPosition : public TransformSwitch {
    void Place(SceneObject& object, const Vector2& position) override { object.SetWorldPosition(position); }
};
const Registered<MultiSwitchWorldPosition> worldPosition;

// Takes its target from "_transform" like the two above, although it writes to Placement as the
// "_rectTransform" switches do.
class MultiSwitchScale : public TransformSwitch {
    void Place(SceneObject& object, const Vector2& scale) override { object.Placement.Scale = scale; }
};
const Registered<MultiSwitchScale> scale;

// Picks its single entry with Changed instead of walking the list as PlacementSwitch does. With
// rotations 0, 90 and 180, going from state 0 to 2 sets 180, and going on to state 3 leaves it at
// 180.
class MultiSwitchRotation : public BasicMultiSwitch {
    void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override {
        if (const float* degrees = Changed(_zRotations, oldValue, newValue))
            _rectTransform->Placement.Rotation = *degrees;
    }
    Ref<SceneObject> _rectTransform = Field("_rectTransform", SameObject);
    std::vector<float> _zRotations = Field("_zRotations");
};
const Registered<MultiSwitchRotation> rotation;

}  // namespace
}  // namespace Tessane
