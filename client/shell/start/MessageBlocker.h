#pragma once
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {
struct MessageEventData;
}

namespace Velmora {

// Catches every tap while a blocking request waits for its answer.
class MessageBlocker : public Component {
public:
    void OnTapped();

private:
    void OnWake() override;
    void OnEvent(const MessageEventData& event);

    Ref<MultiSwitch> _blocker = Field("_blocker");
    std::string _reason;
};

}  // namespace Velmora
