#pragma once
#include "client/guild/chat/ChatSlot.h"

namespace Velmora {

// Shows the pinned message above the list while its own row has left the view at the top, or is not loaded.
class PinnedChatSlot : public Component {
public:
    void Setup(const Ref<ChatSlot>& chatSlot, const ChatMessage& entry, std::int64_t guildId,
               Callback<> beforeOpenMenu);

protected:
    void OnLateUpdate() override;

private:
    Ref<ChatSlot> _slot = Field("_slot");  // has its pivot where the list's rows have theirs
    Ref<MultiSwitch> _visibleSwitch = Field("_visibleSwitch");
    Ref<ChatSlot> _chatSlot;
};

}  // namespace Velmora
