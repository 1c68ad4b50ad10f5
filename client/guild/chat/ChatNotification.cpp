/*
 * Keeps the chat preview in step with the game's data. OnEnable listens for the events that can
 * change it, and these lead to RefreshChat, which picks the conversation, fills the slot and
 * updates the badge. The chosen conversation is kept in _openedChat, which the button reads when
 * it is tapped.
 */
#include "client/guild/chat/ChatNotification.h"

#include "client/guild/chat/ChatSlot.h"
#include "client/guild/chat/LinkOpener.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "engine/input/PointerEvent.h"
#include "engine/sound/SoundEmitter.h"
#include "engine/text/Label.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {

using GameServices::Data;

namespace {

const Registered<ChatNotification> registered;
const Registered<ChatNotificationButton> registeredButton;

// Without data or settings the preview follows the opened tab.
bool FollowsOpenedTab() {
    if (!Data()) return true;
    const Bridge::StaticGameSettings& settings = Data()->StaticGameSettings;
    return !settings.Present() || settings.ChatPreviewOpenedTab.Value;
}

}  // namespace

void ChatNotification::OnEnable() {
    Listen<Bridge::Chat>(&ChatNotification::RefreshAndForgetFormer);
    Listen<Bridge::TranslatedChat>(&ChatNotification::RefreshAndForgetFormer);
    Listen<Bridge::Guilds>(&ChatNotification::RefreshChat);  // members may change their names
    Listen<ChatReadMessagesEventData>(&ChatNotification::RefreshAndForgetFormer);
    // Several of these events in one frame lead to a single refresh.
    Listen<Bridge::BattleLog>(
        [this] { _throttler.OncePerFrame<Bridge::BattleLog>(LateUntilDisabled(&ChatNotification::RefreshChat)); });
    Listen<ChatTabOpenedEventData>([this](const ChatTabOpenedEventData& opened) {
        if (FollowsOpenedTab()) _openedChat = ChatTabType{opened.TabIndex};
        RefreshAndForgetFormer();
    });
    // Listening tells only of later changes, so the present state is drawn here.
    RefreshAndForgetFormer();
}

void ChatNotification::RefreshAndForgetFormer() {
    RefreshChat();
    Conversations::Current().ForgetFormerOpenings();
}

void ChatNotification::RefreshChat() {
    const Conversations conversations = Conversations::Current();
    // The choice itself is reset when its conversation is gone, so that a tap goes to the guild
    // chat as well.
    if (!conversations[_openedChat].Exists()) _openedChat = ChatTabType::MyGuildChat;
    ChatMessage last = conversations[_openedChat].LastMessage();
    // An empty conversation borrows a message from the own one, but _openedChat stays, so a tap
    // still opens the conversation that was chosen.
    if (!last) last = Conversation::Own().LastMessage();

    _slot->Setup(last, Data() ? Data()->Player.GuildId.Value : 0, {});
    _anyMessageSwitch->SetState(last != nullptr);
    UpdateBadge(conversations);
}

void ChatNotification::UpdateBadge(const Conversations& conversations) {
    // Without an exclamation switch this stays false, and so the number is not held back.
    const bool exclaims = _exclamationSwitch && conversations.IsAnyNew();
    const int unread = conversations.UnreadCount();
    _exclamationSwitch->SetState(exclaims);
    _unreadCount->SetText(std::to_string(unread));
    _badgeSwitch->SetState(unread > 0 && !exclaims);
}

bool ChatNotificationButton::OnPointer(const PointerEvent& event) {
    if (event.What != PointerEvent::Kind::Click || !event.IsInteractable) return false;
    // During a tutorial the tap gets the same answer as a handled one, but nothing sounds or
    // opens.
    if (IsAnyTutorialActive()) return true;
    if (const auto sound = Object().Get<SoundEmitter>()) sound->Play();
    if (!LinkOpener::OpenLinkAt(*_text, event.Position))
        PanelsManager::Show(PanelType::GuildChat, static_cast<int>(_notification->OpenedChat()));
    return true;
}

}  // namespace Velmora
