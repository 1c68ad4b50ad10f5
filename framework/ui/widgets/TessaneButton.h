#pragma once
#include "engine/input/Button.h"

namespace Tessane {

// The button of all our templates. It does not stay pressed when its screen is hidden or locked under the finger.
// A SoundEmitter on its object is played at each click.
class TessaneButton : public Button {
public:
    // In place of all listeners so far. What the template has wired stays.
    void SetOnlyClickedAction(Callback<> callback);

    bool OnPointer(const PointerEvent& event) override;

protected:
    void OnCanvasGroupChanged() override;
};

}  // namespace Tessane
