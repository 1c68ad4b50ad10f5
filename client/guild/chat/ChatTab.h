#pragma once
#include "client/guild/chat/Conversation.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {
class ScrolledSlots;
class ScrollRectEx;
}  // namespace Tessane

namespace Velmora {

class ChatSlot;
class GuildBanner;
class PinnedChatSlot;
class PullScrollBehaviour;

// One page of the chat screen, and what its tab button shows. The conversation counts as opened when the page is
// switched on, and as read when it is switched off. Its template is Widgets/Chat/Tab.
class ChatTab : public Component {
public:
    static constexpr int MIN_MESSAGES_COUNT = 10;  // with more, there may be older ones

    bool IsMyGuild() const { return _isMyGuild; }
    int TabIndex() const { return _tabIndex; }
    bool IsEmpty() const { return !_conversation.Exists(); }

    void Setup(const Conversation& conversation);  // one with a guild that the model lacks counts as none
    void RefreshChat();
    void AfterLastMessageSeen();  // opens the tips about pinning when they are due

    void SendChatMessage(const std::string& text, Callback<> onRefused);
    void OnClickSayHello();
    void ShowLastMessage();
    void CloseAllMenus();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    enum class Badge { None, Unread, New };

    void RebuildRows(const std::vector<ChatMessage>& messages);
    void UpdatePaging(int formerCount);
    void UpdateBadge();
    void UpdateSayHelloContent();
    void ScrollToNewMessages();
    bool PullChatMessages();

    bool _isMyGuild = Field("_isMyGuild", false);
    Ref<ScrolledSlots> _chatSlots = Field("_chatSlots");
    Ref<ScrollRectEx> _scrollRect = Field("_scrollRect");
    Ref<SceneObject> _newMessagesMarker = Field("_newMessagesMarker");
    Ref<GuildBanner> _otherGuildBanner = Field("_otherGuildBanner", Optional);
    Ref<Label> _otherGuildName = Field("_otherGuildName", Optional);
    int _tabIndex = Field("_tabIndex", 0);
    Ref<MultiSwitch> _buttonEnabler = Field("_buttonEnabler");
    Ref<MultiSwitch> _emptySwitch = Field("_emptySwitch");
    Ref<MultiSwitch> _badgeSwitch = Field("_badgeSwitch");
    Ref<Label> _unreadCount = Field("_unreadCount");
    Ref<PullScrollBehaviour> _pullScroll = Field("_pullScroll");
    Ref<PinnedChatSlot> _pinnedSlotTop = Field("_pinnedSlotTop", Optional);
    Ref<MultiSwitch> _pivotSwitch = Field("_pivotSwitch", Optional);
    Ref<MultiSwitch> _welcomeMessageSwitch = Field("_welcomeMessageSwitch", Optional);
    Ref<MultiSwitch> _sayHelloSwitch = Field("_sayHelloSwitch", Optional);

    Conversation _conversation;
    ChatMessage _firstMessage;
    Ref<ChatSlot> _lastSlot;
    int _messagesCount = 0;
};

}  // namespace Velmora
