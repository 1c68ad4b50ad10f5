#pragma once
#include "engine/canvas/Painter.h"
#include "engine/canvas/RasterCache.h"

namespace Engine {

inline constexpr Vector2 DesignSize{640, 1136};  // of the canvas, in its units

// Shows what the Display lists, and keeps the scene's root as large as the canvas: the design size fits in whole. In
// a taller window the canvas goes on to the upper and lower edge. In a wider one it stands in the middle, and the
// margins show only the camera's background.
//
// Without a display there is no window on any desktop, and nothing is painted until a picture is asked for. That
// picture is painted in the same way, so each pixel is what a player would see.
class Window : public Single<Window> {
public:
    // Without a size: the design size, or as much of it as the desktop has room for.
    // Throws std::runtime_error when the window cannot be opened.
    Window(SceneObject& root, std::optional<Vector2> size, bool hasDisplay);
    ~Window();

    void SetTitle(std::string title);
    void SetIcon(const Svg& drawing);  // for the desktop's list of windows

    // Holds the screen saver off. At first it is allowed.
    bool KeepsScreenAwake() const { return _keepsScreenAwake; }
    void SetKeepsScreenAwake(bool keepsAwake);

    Vector2 PixelSize() const { return _pixelSize; }
    float Scale() const;  // pixels for one canvas unit
    Vector2 CanvasSize() const { return _root.Placement.Size; }
    Vector2 CanvasPixelSize() const;  // the window's, without the margins
    // `windowPoint` counts from the upper left corner, in the desktop's units. On a dense screen these are larger than
    // pixels.
    Vector2 ToCanvas(Vector2 windowPoint) const;
    void Resize(Vector2 size);
    void FollowSize();  // takes over the size that the player or the desktop has given the window

    void Expose() { _surface.reset(); }               // the next picture is painted whole
    void Present();                                   // the frame's picture, then the screenshots that were asked for
    Pixels Capture();                                 // what the Display lists now
    void SaveScreenshot(std::filesystem::path file);  // as PNG, at the end of the frame; a failure is logged

private:
    struct Desktop;
    void SetSizes(Vector2 size, Vector2 pixelSize);
    void Paint(Painter::Quality quality);

    SceneObject& _root;
    std::unique_ptr<Desktop> _desktop;  // null: there is no display
    bool _keepsScreenAwake = false;
    std::string _title;
    Vector2 _size, _pixelSize;
    RasterCache _rasters;
    std::optional<Surface> _surface;  // none: all is to be painted anew
    std::vector<PixelBox> _changed;   // not shown on the desktop yet
    std::vector<std::filesystem::path> _screenshots;
};

}  // namespace Engine
