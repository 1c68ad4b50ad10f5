#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

// Beside a label that catches the pointer: a tap on a link opens it. Other taps go on to the objects above.
class LinkOpener : public Component {
public:
    // False unless a web address stands there. Nothing else is ever opened.
    static bool OpenLinkAt(const Label& text, Vector2 screenPoint);

    bool OnPointer(const PointerEvent& event) override;

private:
    Ref<Label> _text = Field("_text", SameObject);
};

}  // namespace Velmora
