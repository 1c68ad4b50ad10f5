#include "framework/ui/widgets/TessaneButton.h"

#include "engine/content/Registered.h"

namespace Tessane {

static const Registered<TessaneButton> registered;

void TessaneButton::SetOnlyClickedAction(Callback<> callback) {
    OnClick.Clear();
    Listen(OnClick, [callback = std::move(callback)] { callback(); });
}

void TessaneButton::OnCanvasGroupChanged() {
    Button::OnCanvasGroupChanged();
    if (IsInteractable() && CurrentLook() != Look::Normal) ForgetPointer();
}

}  // namespace Tessane
