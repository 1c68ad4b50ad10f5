#pragma once
#include "engine/canvas/Painter.h"
#include "engine/scene/Component.h"

namespace Engine {

// Gives the window its background while it is enabled; without one that is black. The window always shows the canvas
// as it is.
//
// A camera with a target paints what lies below its object into that picture instead: the window shows none of it, and
// the pointer goes through. Only such a camera has a place and a lens.
class Camera : public Component {
public:
    static Ref<Camera> Main();  // the one without a target that was enabled last

    Rect View() const;  // what it sees, in screen space; with a target, of that one's shape
    bool Sees(const Rect& screenBounds) const { return !View().Overlap(screenBounds).IsEmpty(); }
    // What lies below it now, in the size of its target and on its background, which may be clear. The camera must be
    // enabled.
    Pixels TakePicture() const;
    Painter StartPicture(RasterCache& rasters, Painter::Quality quality) const;  // of its target, with the background
    void Affect(Visual& visual) const override;

    Color Background = Field("_background", Color{0, 0, 0, 1});
    bool IsOrthographic = Field("_isOrthographic", true);
    float OrthographicSize = Field("_size", 568.0f);   // half the height that it sees
    float FieldOfView = Field("_fieldOfView", 60.0f);  // otherwise; 60 degrees take in the height of the design
    // Made of pixels. Only what is shown of it changes, in a RawImage.
    Sprite Target = BlankTarget(Field("_targetSize"));

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    static Sprite BlankTarget(Vector2 size);
};

}  // namespace Engine
