// Both components fit their own object, or `_rectTransform`, from their start on. Without a SafeAreaManager they do
// nothing.
#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

// Stretches an element over the safe area. Its parent must fill the screen.
class SafeArea : public Component {
public:
    void OnSafeAreaChange(const Rect& anchors);

protected:
    void OnStart() override;

private:
    Ref<SceneObject> _rectTransform = Field("_rectTransform", SameObject);
};

// Stretches a child of a SafeArea back out over the whole screen, and one unit beyond. For backgrounds.
class ScreenArea : public Component {
public:
    void OnSafeAreaChange(const Rect& anchors);

protected:
    void OnStart() override;

private:
    Ref<SceneObject> _rectTransform = Field("_rectTransform", SameObject);
};

}  // namespace Tessane
