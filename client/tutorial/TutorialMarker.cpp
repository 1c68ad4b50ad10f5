#include "framework/ui/tutorial/TutorialMarker.h"

#include "engine/base/Namespaces.h"
#include "engine/content/Registered.h"
#include "framework/ui/tutorial/TutorialTag.h"

namespace Velmora {

// The frame around a step's element.
class TutorialMarker : public Tessane::TutorialMarker {
    static constexpr float Margins = 20;

    void OnUpdate() override { UpdatePosition(); }  // a screen may still be moving in when its tag registers

    void UpdatePosition() override {
        if (!CurrentTag) return;
        Object().SetSize(Rect()->LocalRect().Size() + Vector2{Margins, Margins});
        Object().SetWorldScale(Rect()->WorldScale());
        Tessane::TutorialMarker::UpdatePosition();
    }
};

static const Registered<TutorialMarker> registered;

}  // namespace Velmora
