// Switches that place an object: their own, unless the template names another. A state outside the list leaves it
// where it is. Only templates name them.
#include "engine/content/Registered.h"
#include "framework/ui/switches/BasicMultiSwitch.h"

namespace Tessane {
namespace {

struct AnchorPointData {
    Vector2 Min = Field("Min");
    Vector2 Max = Field("Max");
};

class MultiSwitchAnchorPoint : public MultiSwitchWithArray<AnchorPointData> {
    void SetObject(const AnchorPointData& anchors, bool isOn, MultiSwitchAnimationMode) override {
        if (!isOn) return;
        _rectTransform->Placement.AnchorMin = anchors.Min;
        _rectTransform->Placement.AnchorMax = anchors.Max;
    }
    Ref<SceneObject> _rectTransform = Field("_rectTransform", SameObject);
};
const Registered<MultiSwitchAnchorPoint> anchorPoint;

class MultiSwitchAnchoredPosition : public MultiSwitchWithArray<Vector2> {
    void SetObject(const Vector2& position, bool isOn, MultiSwitchAnimationMode) override {
        if (isOn) _rectTransform->Placement.Position = position;
    }
    Ref<SceneObject> _rectTransform = Field("_rectTransform", SameObject);
};
const Registered<MultiSwitchAnchoredPosition> anchoredPosition;

class MultiSwitchPivot : public MultiSwitchWithArray<Vector2> {
    void SetObject(const Vector2& pivot, bool isOn, MultiSwitchAnimationMode) override {
        if (isOn) _rectTransform->Placement.Pivot = pivot;
    }
    Ref<SceneObject> _rectTransform = Field("_rectTransform", SameObject);
};
const Registered<MultiSwitchPivot> pivot;

class MultiSwitchOffsetMin : public MultiSwitchWithArray<Vector2> {
    void SetObject(const Vector2& offset, bool isOn, MultiSwitchAnimationMode) override {
        if (isOn) _rectTransform->Placement.SetOffsets(offset, _rectTransform->Placement.OffsetMax());
    }
    Ref<SceneObject> _rectTransform = Field("_rectTransform", SameObject);
};
const Registered<MultiSwitchOffsetMin> offsetMin;

class MultiSwitchOffsetMax : public MultiSwitchWithArray<Vector2> {
    void SetObject(const Vector2& offset, bool isOn, MultiSwitchAnimationMode) override {
        if (isOn) _rectTransform->Placement.SetOffsets(_rectTransform->Placement.OffsetMin(), offset);
    }
    Ref<SceneObject> _rectTransform = Field("_rectTransform", SameObject);
};
const Registered<MultiSwitchOffsetMax> offsetMax;

struct RectTransformConfig {
    Vector2 SizeDelta = Field("_sizeDelta");
    Vector2 AnchoredPosition = Field("_anchoredPosition");
};

class MultiSwitchRectTransformDimensions : public MultiSwitchWithArray<RectTransformConfig> {
    void SetObject(const RectTransformConfig& config, bool isOn, MultiSwitchAnimationMode) override {
        if (!isOn) return;
        _rectTransform->Placement.Size = config.SizeDelta;
        _rectTransform->Placement.Position = config.AnchoredPosition;
    }
    Ref<SceneObject> _rectTransform = Field("_rectTransform", SameObject);
};
const Registered<MultiSwitchRectTransformDimensions> rectTransformDimensions;

class MultiSwitchLocalPosition : public MultiSwitchWithArray<Vector2> {
    void SetObject(const Vector2& position, bool isOn, MultiSwitchAnimationMode) override {
        if (isOn) _transform->SetLocalPosition(position);
    }
    Ref<SceneObject> _transform = Field("_transform", SameObject);
};
const Registered<MultiSwitchLocalPosition> localPosition;

class MultiSwitchWorldPosition : public MultiSwitchWithArray<Vector2> {
    void SetObject(const Vector2& position, bool isOn, MultiSwitchAnimationMode) override {
        if (isOn) _transform->SetWorldPosition(position);
    }
    Ref<SceneObject> _transform = Field("_transform", SameObject);
};
const Registered<MultiSwitchWorldPosition> worldPosition;

class MultiSwitchScale : public MultiSwitchWithArray<Vector2> {
    void SetObject(const Vector2& scale, bool isOn, MultiSwitchAnimationMode) override {
        if (isOn) _transform->Placement.Scale = scale;
    }
    Ref<SceneObject> _transform = Field("_transform", SameObject);
};
const Registered<MultiSwitchScale> scale;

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
