#pragma once
#include "client/guild/chat/Conversation.h"
#include "client/shell/widgets/EventThrottler.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

class ChatSlot;

// The chat in one row, on the home screen: the last word of the conversation that was opened last, and how much is
// unread in all of them. An exclamation mark takes the number's place while one has never been opened.
class ChatNotification : public Component {
public:
    ChatTabType OpenedChat() const { return _openedChat; }

protected:
    void OnEnable() override;

private:
    void RefreshChat();
    void RefreshAndForgetFormer();
    void UpdateBadge(const Conversations& conversations);

    Ref<MultiSwitch> _anyMessageSwitch = Field("_anyMessageSwitch");
    Ref<MultiSwitch> _badgeSwitch = Field("_badgeSwitch");
    Ref<Label> _unreadCount = Field("_unreadCount");
    Ref<MultiSwitch> _exclamationSwitch = Field("_exclamationSwitch", Optional);
    Ref<ChatSlot> _slot = Field("_slot");

    ChatTabType _openedChat = ChatTabType::MyGuildChat;
    EventThrottler _throttler;
};

// A tap on the preview opens the link under it, or else the conversation that it follows.
class ChatNotificationButton : public Component {
public:
    bool OnPointer(const PointerEvent& event) override;

private:
    Ref<ChatNotification> _notification = Field("_notification", SameObject);
    Ref<Label> _text = Field("_text");
};

}  // namespace Velmora
