/*
 * Shows one conversation as a scrolled list of rows and keeps the tab button's badge up to date.
 * RefreshChat reads the conversation that Setup has stored, so Setup comes first. A refresh notes
 * the reading place, rebuilds the rows, settles paging, puts the marker at the first unread
 * message and then returns to the noted place. The read mark moves when the page is switched off,
 * which keeps the marker steady while the player reads.
 */
#include "client/guild/chat/ChatTab.h"

#include "client/guild/chat/PinnedChatSlot.h"
#include "client/guild/chat/PullScrollBehaviour.h"
#include "client/guild/tips/GuildMasterTips.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/base/Chance.h"
#include "engine/canvas/Display.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/ILocalization.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "framework/ui/scroll/ScrollRectEx.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

#include <fmt/format.h>

namespace Velmora {

using GameServices::Data;

namespace {

const Registered<ChatTab> registered{{"OnClickSayHello", &ChatTab::OnClickSayHello}};

constexpr int Greetings = 3;

// Remembers where the reader is before the rows change. Near the end they follow new messages. Elsewhere what they read
// stays where it is, whether rows come above or below.
class ReadingPlace {
public:
    ReadingPlace(ScrollRectEx& view, const Ref<ChatSlot>& anyRow) : _view(view) {
        constexpr float nearTheEnd = 24;
        // The normalized position is 0 at the end, so the product is the distance hidden below:
        // 0.02 of 1000 gives 20 and counts as the end, while 0.05 gives 50 and the row is
        // remembered.
        if (!anyRow || view.NormalizedPosition().Y * view.HiddenSize().Y < nearTheEnd) return;
        _row = anyRow;
        _message = _row->Entry;
        _height = HeightOfRow();
    }
    void Return() const {
        // No row means that the reader was at the end, and a row that now shows another message
        // can't serve as a measure. Both cases go to the end.
        if (!_row || _row->Entry != _message) return _view.SetVerticalNormalizedPosition(0);
        // The new rows must be laid out before they are measured. If the row's edge was at 300 and
        // is now at 420, the content moves by -120 and the row is back at 300.
        LayOutNow(_view.Object());
        _view.Content()->Placement.Position.Y += _height - HeightOfRow();
    }

private:
    float HeightOfRow() const { return BoundsIn(_view.View(), _row->Object()).Max.Y; }

    ScrollRectEx& _view;
    Ref<ChatSlot> _row;  // missing: the reader is at the end
    ChatMessage _message;
    float _height = 0;
};

bool IsToAll(const Bridge::ChatEntry& entry) {
    return entry.Type.Value == ChatMessageType::GmAll || entry.Type.Value == ChatMessageType::DeputyAll;
}

bool HasWrittenIn(const Conversation& conversation) {
    return std::ranges::any_of(conversation.Messages(), [](const ChatMessage& entry) {
        return entry->SenderId.Value == Data()->Player.Id.Value &&
               (entry->Type.Value == ChatMessageType::Normal || IsToAll(*entry));
    });
}

}  // namespace

void ChatTab::OnEnable() {
    Listen(_scrollRect->OnScrolled, &ChatTab::CloseAllMenus);
    ShowLastMessage();
    Run(AfterFrames(2, [this] { ScrollToNewMessages(); }));
    _pullScroll->Setup([self = Ref(this)] { return self && self->PullChatMessages(); });
    _conversation.MarkOpened();
    UpdateBadge();
    GameServices::Rise(ChatTabOpenedEventData{_tabIndex});
}

void ChatTab::OnDisable() {
    if (const ChatMessage last = _conversation.LastMessage()) _conversation.MarkRead(last->Id.TimestampNano);
    UpdateBadge();
}

void ChatTab::Setup(const Conversation& conversation) {
    const std::int64_t guildId = conversation.OtherGuildId.value_or(0);
    const auto guild = guildId != 0 ? KnownGuild(guildId) : nullptr;
    // A guild that KnownGuild doesn't find turns into a conversation that does not exist. The own
    // guild's has the id 0 and an event's has no guild id, so both pass unchanged.
    const Conversation former = std::exchange(_conversation, guildId != 0 && !guild ? Conversation() : conversation);
    // The panel sets up its tabs at each refresh, so the banner is left alone unless the
    // conversation differs.
    if (_otherGuildBanner && former != _conversation) _otherGuildBanner->Setup(guild ? guildId : 0);
    _otherGuildName->SetText(guild ? guild->Name.Value : "");
    _buttonEnabler->SetState(!IsEmpty());
    UpdateSayHelloContent();
    UpdateBadge();
}

// ---- The list

void ChatTab::RefreshChat() {
    const std::vector<ChatMessage> messages = _conversation.Messages();
    const int formerCount = std::exchange(_messagesCount, static_cast<int>(messages.size()));
    const ReadingPlace place(*_scrollRect, _lastSlot);

    RebuildRows(messages);
    UpdatePaging(formerCount);
    _emptySwitch->SetState(messages.empty());
    _pivotSwitch->SetState(_messagesCount > MIN_MESSAGES_COUNT);
    _welcomeMessageSwitch->SetState(messages.empty() && !_isMyGuild && !IsEmpty());
    const auto isUnread = [read = _conversation.LastRead()](const ChatMessage& entry) {
        return entry->IsUnread(read, Data()->Player.Id.Value);
    };
    const auto firstUnread = std::ranges::find_if(messages, isUnread);
    _newMessagesMarker->SetActive(firstUnread != messages.end());
    // The index is the number of messages before the first unread one: 9 of 12, for example. With
    // none unread it is 12, and the marker is off.
    _chatSlots->PlaceAfter(_newMessagesMarker, static_cast<int>(firstUnread - messages.begin()));
    place.Return();
}

void ChatTab::RebuildRows(const std::vector<ChatMessage>& messages) {
    const std::int64_t myGuildId = Data() ? Data()->Player.GuildId.Value : 0;
    const ChatMessage pinned = Data() ? Data()->ChatPinnedMessage.Get() : nullptr;
    const Callback<> closeMenus = Late(&ChatTab::CloseAllMenus);

    // Older messages arrive in front, so the index of the former first one tells how many are new
    // there: 20 if it now stands at 20. The search compares pointers, not contents.
    if (const auto formerFirst = std::ranges::find(messages, _firstMessage); formerFirst != messages.end())
        _chatSlots->ExpectNewInFront(static_cast<int>(formerFirst - messages.begin()));
    _firstMessage = messages.empty() ? nullptr : messages.front();

    Ref<ChatSlot> pinnedRow;
    _chatSlots->RebuildSlots(_messagesCount, [&](ChatSlot& slot, int index) {
        const ChatMessage& entry = messages[index];
        slot.Setup(entry, myGuildId, closeMenus);
        if (pinned && IsToAll(*entry) && entry->Id.TimestampNano == pinned->Id.TimestampNano) pinnedRow = &slot;
        _lastSlot = &slot;
    });
    if (_pinnedSlotTop) _pinnedSlotTop->Setup(pinnedRow, pinned, myGuildId, closeMenus);
}

void ChatTab::UpdatePaging(int formerCount) {
    // No pull is running, so the count alone decides: 10 messages mean nothing older, 11 mean
    // there may be more.
    if (!_pullScroll->IsUpdating()) return _pullScroll->UpdateFinished(_messagesCount > MIN_MESSAGES_COUNT);
    // During a pull a changed count shows that it brought something: 20 to 40 leaves paging on, 40
    // to 40 ends it. A list that was empty before proves nothing yet.
    _pullScroll->UpdateFinished(formerCount == 0 || formerCount != _messagesCount);
    _scrollRect->Velocity = {};  // or the springing back would go on as a glide
}

bool ChatTab::PullChatMessages() {
    if (IsEmpty()) return false;
    // A refused request brings no messages whose refresh could end the pull. It reports true
    // because a refusal doesn't show that the older messages have run out.
    const auto onRefused = [this] { _pullScroll->UpdateFinished(/*moreLoaded=*/true); };
    GameServices::Game()->GuildActions.GetGuildChat(_messagesCount, _conversation.OtherGuildId, _conversation.EventId,
                                                    _conversation.IsTournament, Late(onRefused));
    return true;
}

void ChatTab::ShowLastMessage() { _scrollRect->SetVerticalNormalizedPosition(0); }

void ChatTab::ScrollToNewMessages() {
    if (!_newMessagesMarker->IsActive()) return ShowLastMessage();
    _scrollRect->SetVerticalNormalizedPosition(ScrollTools::GetVerticalCenter(_scrollRect, _newMessagesMarker));
}

void ChatTab::CloseAllMenus() {
    _chatSlots->ExecuteOnEach([](ChatSlot& slot) { slot.HideMenus(); });
}

void ChatTab::AfterLastMessageSeen() {
    const auto stored = GameServices::LocalData();
    if (!_isMyGuild || !_lastSlot || !stored || stored->SeenGuildMasterPinMessageTips.Get()) return;
    const Bridge::ChatEntry& last = *_lastSlot->Entry;
    if (last.Type.Value != ChatMessageType::GmAll || last.SenderId.Value != Data()->Player.Id.Value) return;
    // Scrolling moves the row, so it comes before the button's position is taken. Without a
    // position the tips stay due for a later refresh.
    ShowLastMessage();
    const std::optional<Vector2> pin = _lastSlot->GmPinButtonPosition();
    if (!pin) return;
    const auto markSeen = [] { GameServices::LocalData()->SeenGuildMasterPinMessageTips.Set(true); };
    PanelsManager::Show(PanelType::GuildMasterPinMessageTips,
                        GuildMasterTips::Config{.CutoutPositions = {*pin, *pin}, .OnFinished = Late(markSeen)});
}

// ---- Badge and greeting

void ChatTab::UpdateBadge() {
    const int unread = IsEnabled() ? 0 : _conversation.UnreadCount();  // whoever is here reads them
    _unreadCount->SetText(std::to_string(unread));
    // New wins over Unread: an unopened conversation with 5 unread messages shows New.
    _badgeSwitch->SetState(!_conversation.WasOpened() ? Badge::New : unread > 0 ? Badge::Unread : Badge::None);
}

void ChatTab::UpdateSayHelloContent() {
    if (!_sayHelloSwitch) return;
    if (!_conversation.HasGreeted() && HasWrittenIn(_conversation)) _conversation.MarkGreeted();
    _sayHelloSwitch->SetState(!_conversation.HasGreeted());
}

void ChatTab::OnClickSayHello() {
    if (_conversation.HasGreeted()) return;
    // Marked before sending, so a second click returns at once. A refusal takes the mark back from
    // the copied conversation, since the tab may show another one by then.
    _conversation.MarkGreeted();
    UpdateSayHelloContent();
    const std::string tag = fmt::format("T_CHAT_HELLO_{}", 1 + Chance::Below(Greetings));
    SendChatMessage(GameServices::Localization()->Translate(tag), Late([this, greeted = _conversation] {
                        greeted.MarkGreeted(false);
                        UpdateSayHelloContent();
                    }));
}

void ChatTab::SendChatMessage(const std::string& text, Callback<> onRefused) {
    GameServices::Game()->GuildActions.SendGuildChat(text, _conversation.OtherGuildId, _conversation.EventId,
                                                     _conversation.IsTournament, std::move(onRefused));
    // Standing at the end also makes the next ReadingPlace follow the end, so the sent message
    // comes into view.
    ShowLastMessage();
}

}  // namespace Velmora
