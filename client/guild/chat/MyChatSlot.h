#pragma once
#include "client/guild/chat/ChatSlot.h"

namespace Velmora {

// A row on which the guild master can pin a master's message to all, and take it down again.
class MyChatSlot : public ChatSlot {
public:
    void Setup(const ChatMessage& entry, std::int64_t myGuildId, Callback<> beforeOpenMenu) override;
    std::optional<Vector2> GmPinButtonPosition() const override;

    bool CanBePinned() const;
    bool CanBeUnpinned() const;
    void PinMessage();
    void UnpinMessage();

private:
    Ref<SceneObject> _pinButtonRect = Field("_pinButtonRect", Optional);
    Ref<MultiSwitch> _pinMessageSwitch = Field("_pinMessageSwitch");
    Ref<MultiSwitch> _pinnedMessageSwitch = Field("_pinnedMessageSwitch");
};

}  // namespace Velmora
