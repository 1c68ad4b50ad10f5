// How the tree becomes a picture: a list of everything to be seen, from the back to the front. The pointer asks the
// same list from the front to the back, so what is seen is what is hit.
#pragma once
#include "engine/base/Single.h"
#include "engine/scene/Component.h"

namespace Engine {

enum class SortingLayer { Default, UI };  // from the back to the front
constexpr std::string_view NamesOf(SortingLayer) { return "Default UI"; }

struct Sorting {
    SortingLayer Layer = SortingLayer::Default;
    int Order = 0;
    auto operator<=>(const Sorting&) const = default;
};

// What an element gets from those above it.
struct Visual {
    Matrix ToScreen;
    Rect Box;   // in the element's own space
    Rect Clip;  // in screen space
    float Alpha = 1;
    Color Tint;  // the element's own
    Engine::Sorting Sorting;
    const Camera* SeenBy = nullptr;  // null: the window. Only to be compared
    bool IsInteractable = true, CatchesPointer = true;
};

struct Seen {
    Ref<Graphic> Element;
    Engine::Visual Visual;
};

class Display : public Single<Display> {
public:
    void Compose(SceneObject& root);                              // lays out, then lists
    static std::vector<Seen> ElementsBelow(SceneObject& object);  // the same below a camera, and kept nowhere
    const Seen* FrontMost(Vector2 screenPoint) const;
    const std::vector<Seen>& Elements() const { return _elements; }
    const std::vector<Ref<Camera>>& Cameras() const { return _cameras; }  // the enabled ones, the latest last

private:
    friend class Camera;
    std::vector<Seen> _elements;
    std::vector<Ref<Camera>> _cameras;
};

// Lays out an object and all below it, without waiting for the end of the frame. The object itself may be switched
// off. Widths go down the tree and heights come up, so one pass is enough for groups in groups and wrapped texts.
void LayOutNow(SceneObject& object);

}  // namespace Engine
