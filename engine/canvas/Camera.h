#pragma once
#include "engine/canvas/Painter.h"
#include "engine/scene/Component.h"

namespace Engine {

// Gives the window its background while it is enabled; without a camera the background is black. The window always
// shows the canvas as it is.
//
// A camera with a target paints what lies below its object into that picture instead: the window shows none of it, and
// the pointer goes through. Only such a camera has a place and a lens.
class Camera : public Component {
public:
    static Ref<Camera> Main();  // the one without a target that was enabled last

    Rect View() const;  // what it sees, in screen space; it has the shape of the target, if there is one
    bool Sees(const Rect& screenBounds) const { return !View().Overlap(screenBounds).IsEmpty(); }
    // A picture of what lies below it now, as large as its target and on its background, which may be clear. The camera
    // must be enabled.
    Pixels TakePicture() const;
    Painter StartPicture(RasterCache& rasters, Painter::Quality quality) const;  // of its target, with the background
    void Affect(Visual& visual) const override;

    Color Background = Field("_background", Color{0, 0, 0, 1});
    bool IsOrthographic = Field("_isOrthographic", true);
    float OrthographicSize = Field("_size", 568.0f);   // half the height that it sees
    float FieldOfView = Field("_fieldOfView", 60.0f);  // when not orthographic: 60 degrees take in the design's height
    // The sprite's own pixels stay blank. A RawImage that has it shows what the camera paints.
    Sprite Target = BlankTarget(Field("_targetSize"));

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    static Sprite BlankTarget(Vector2 size);
};

}  // namespace Engine
