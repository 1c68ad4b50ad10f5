#include "client/battle/toasts/LocalNotificationSlot.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"

namespace Velmora {

static constexpr double SlideSeconds = 1, StaySeconds = 2;
static const Registered<LocalNotificationSlot> registered{Unnamed};

Routine LocalNotificationSlot::Play(NotificationSlotConfig config) {
    std::visit([this](const auto& content) { Setup(content); }, config);
    _rect->SetActive(true);
    co_await Tween(SlideSeconds, [this](float done) { Place(done); });
    co_await Stay();
    co_await Tween(SlideSeconds, [this](float done) { Place(1 - done); });
    _rect->SetActive(false);
}

Routine LocalNotificationSlot::Stay() { co_await Seconds(StaySeconds); }

void LocalNotificationSlot::Place(float shown) {
    _rect->Placement.Position.Y = _rect->Placement.Size.Y * (1 - shown);
    _canvasGroup->SetAlpha(shown);
}

}  // namespace Velmora
