/*
 * Keeps a second view of the pinned message, and compares its height with that of the message's
 * row in the list to decide whether it is seen. Setup accepts a null row.
 */
#include "client/guild/chat/PinnedChatSlot.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<PinnedChatSlot> registered;

void PinnedChatSlot::Setup(const Ref<ChatSlot>& chatSlot, const ChatMessage& entry, std::int64_t guildId,
                           Callback<> beforeOpenMenu) {
    _chatSlot = chatSlot;
    _slot->Setup(entry, guildId, std::move(beforeOpenMenu));
}

void PinnedChatSlot::OnLateUpdate() {
    // With the own slot at height 100, a row at 120 or at 100 makes it visible, and a row at 80
    // hides it. Without a row, having an entry is enough.
    _visibleSwitch->SetState(_chatSlot ? _slot->Object().WorldPosition().Y <= _chatSlot->Object().WorldPosition().Y
                                       : _slot->Entry != nullptr);
}

}  // namespace Velmora
