/*
 * Shows a share by moving the upper anchor of a foreground object, and keeps the clamped value for
 * comparison.
 */
#include "framework/ui/bars/ProgressBar.h"

#include "engine/content/Registered.h"
#include "framework/core/Services.h"

#include <algorithm>

namespace Tessane {

static const Registered<ProgressBarBase> registeredBase{Unnamed};
static const Registered<ProgressBar> registered;

void ProgressBar::OnWake() {
    // The qualified call bypasses overrides in derived bars, which may do more than show the
    // value.
    if (_value == NeverSet) ProgressBar::SetValue(_initialValue);
}

void ProgressBar::SetValue(float value) {
    if (value == _value) return;
    _value = value > 0 ? std::min(value, 1.0f) : 0;
    if (_foregroundTransform) {
        Placement& foreground = _foregroundTransform->Placement;
        foreground.AnchorMax = {_value, 1};
        // With no size or offset of its own, the foreground ends exactly at its anchors: 0.25 puts
        // its right edge at a quarter of the parent's width.
        foreground.Size = foreground.Position = {};
    } else if (Object().Parent()) {  // not the blank behind a missing bar
        Services::Log().Warning("Cannot update progress bar value: _foregroundTransform is null", {}, this);
    }
}

}  // namespace Tessane
