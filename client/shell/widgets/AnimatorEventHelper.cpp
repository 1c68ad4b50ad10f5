#include "client/shell/widgets/AnimatorEventHelper.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<AnimatorEventHelper> registered{{"InvokeEvent", &AnimatorEventHelper::InvokeEvent}};
static const Registered<AnimatorMultiEventsHelper> registeredForSeveral{
    {"InvokeEvent", &AnimatorMultiEventsHelper::InvokeEvent}};

void AnimatorMultiEventsHelper::InvokeEvent(const std::string& key) {
    for (EventConfig& config : _events)
        if (config.Key == key) config.Event();
}

}  // namespace Velmora
