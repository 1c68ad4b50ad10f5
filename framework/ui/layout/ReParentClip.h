#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

// Lets elements that stand outside a scroll view, so as not to be clipped, follow markers inside its content. While a
// marker is half a screen or more beyond the left or the right edge, its element is parked, unseen and untouchable.
//
// It follows in the late update. Put it after the scroll view in the tree, or the elements are a frame behind.
class ReParentClip : public Component {
public:
    void Initialize();
    void ForceReposition() { Reposition(Update::Everything); }
    bool IsInScreenRange(Vector2 worldPosition) const;

    // The left and the right limit, both outside the range, in pixels from the canvas's left edge.
    static Vector2 GetScreenWidthBounds();
    static Vector2 GetScreenWidthBounds(int screenWidth);

protected:
    void OnWake() override { ForceReposition(); }
    void OnEnable() override { ForceReposition(); }
    void OnLateUpdate() override;
    void OnDisable() override { _frames = 0; }

private:
    enum class Update { Changes, Everything };
    void Reposition(Update update);

    // Each list has one entry for every element. The shortest list counts.
    std::vector<Ref<SceneObject>> _movableTransforms = Field("_movableTransforms");
    std::vector<Ref<SceneObject>> _markers = Field("_markers");
    std::vector<Ref<CanvasGroup>> _canvasGroups = Field("_canvasGroups");
    int _framesToUpdate = Field("_framesToUpdate", 3);  // after the first late update, in which everything is set anew

    std::vector<bool> _enabledElements;
    int _frames = 0;
};

}  // namespace Tessane
