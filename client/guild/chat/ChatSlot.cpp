/*
 * Shows one chat message with its sender, text, translation and age, in a look that depends on its
 * type, and answers the taps on its buttons. Setup may be called repeatedly for the same entry:
 * names and texts are checked each time, the rest is redone only for another entry or player.
 * Entry must still hold the former message while UpdateTexts compares, and the new one before
 * UpdateLook and UpdateTime read it. The buttons work from Entry too.
 */
#include "client/guild/chat/ChatSlot.h"

#include "client/battle/line/BattlePanel.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/players/GrowingAge.h"
#include "client/shell/players/MessageFormatter.h"
#include "client/shell/players/UserAvatar.h"
#include "client/shell/start/Localization.h"
#include "engine/content/Registered.h"
#include "engine/platform/Application.h"
#include "engine/text/Label.h"
#include "engine/text/RichText.h"
#include "framework/core/utils/RomanNumerals.h"
#include "framework/ui/texts/TextSetter.h"
#include "framework/ui/texts/TimeFormatter.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

using GameServices::Data;

namespace {

const Registered<ChatSlot> registered{{"GoTo", &ChatSlot::GoTo},
                                      {"Translate", &ChatSlot::Translate},
                                      {"OpenCopyMenu", &ChatSlot::OpenCopyMenu},
                                      {"CopyMessageToClipboard", &ChatSlot::CopyMessageToClipboard},
                                      {"HideMenus", &ChatSlot::HideMenus},
                                      {"CloseAllMenus", &ChatSlot::CloseAllMenus}};

// A shared text may name any number, and each further thousand is one more Roman letter, here and in the battle.
int LineOf(const ChatShareInfo& shared) { return std::clamp(shared.LineIndex, -1, 3998); }

// Only a normal message depends on its sender: a line shared by the player gets Line, not Mine. No
// entry, or a type that no case names, gives Others.
ChatSlot::Look LookOf(const ChatMessage& entry, std::int64_t myPlayerId) {
    using Look = ChatSlot::Look;
    if (!entry) return Look::Others;
    switch (entry->Type.Value) {
        case ChatMessageType::Normal: return entry->SenderId.Value == myPlayerId ? Look::Mine : Look::Others;
        case ChatMessageType::Special: return Look::Special;
        case ChatMessageType::LineInfo: return Look::Line;
        case ChatMessageType::CritInfo: return Look::Crit;
        case ChatMessageType::GmAll: return Look::MasterToAll;
        case ChatMessageType::DeputyAll: return Look::DeputyToAll;
    }
    return Look::Others;
}

// Tries the player's own data, then the guild's members, then the known profiles, so a sender
// outside the guild can still have a name. If none of them knows the id, the name is empty.
std::string NameOfSender(const Bridge::Root& data, std::int64_t senderId, std::int64_t myGuildId) {
    if (senderId == data.Player.Id.Value) return data.Player.Name.Value;
    if (const auto guild = KnownGuild(myGuildId))
        if (const auto member = guild->Members.GetMember(senderId)) return member->Name();
    const auto profile = data.PlayersInfo.GetPlayer(senderId);
    return profile ? profile->Name() : "";
}

// A battle screen below the chat is used again.
void OpenBattlePanel(PanelType type, const BattlePanel::Config& config) {
    const auto shown = PanelsManager::GetShowedPanel<BattleBasePanel>(type);
    if (!shown) return PanelsManager::Show(type, config);
    // For the same battle and line the screen is left as it is, and closing the chat is enough.
    if (shown->BattleId != config.BattleId || shown->LineIndex != config.Line) {
        // Setup runs while the screen is inactive, so that work bound to being enabled ends with
        // the former battle and starts anew with the next.
        shown->Object().SetActive(false);
        shown->Setup(config, 0);
        shown->Object().SetActive(true);
    }
    // Only a reused screen gets here, and it would stay covered if the chat were left open.
    if (const auto chat = PanelsManager::GetShowedPanel(PanelType::GuildChat)) chat->Close();
}

}  // namespace

// The running time ends when the slot is disabled, so it is started again here.
void ChatSlot::OnEnable() { UpdateTime(); }

void ChatSlot::Setup(const ChatMessage& entry, std::int64_t myGuildId, Callback<> beforeOpenMenu) {
    const std::int64_t myPlayerId = Data() ? Data()->Player.Id.Value : 0;
    const std::int64_t senderId = entry ? entry->SenderId.Value : 0;
    UpdateSenderName(entry, myGuildId);
    UpdateTexts(entry, myGuildId);
    // A name, a text or a translation can change under the same entry, so those come before this
    // return. The player's id counts as well, since it decides between Mine and Others. On this
    // return the callback from the earlier Setup stays.
    if (entry == Entry && myPlayerId == _myPlayerId) return;

    Entry = entry;
    _myPlayerId = myPlayerId;
    _beforeOpenMenu = std::move(beforeOpenMenu);
    _canBeTranslatedSwitch->SetState(senderId != myPlayerId);
    if (_avatar) _avatar->Setup(senderId, {.Online = true, .CountryFlag = true});
    HideMenus();
    UpdateLook();
    UpdateTime();
}

void ChatSlot::UpdateSenderName(const ChatMessage& entry, std::int64_t myGuildId) {
    _sender->SetText(entry && Data() ? NameOfSender(*Data(), entry->SenderId.Value, myGuildId) : "");
}

void ChatSlot::UpdateTexts(const ChatMessage& entry, std::int64_t myGuildId) {
    const auto format = [myGuildId](const std::string& text) {
        return MessageFormatter::FormatMessage(Localization::ReplaceServerTags(text), myGuildId);
    };
    // Looked up at each call, as a translation can arrive after its message was first shown.
    _translatedEntry = entry && Data() ? Data()->TranslatedChat.GetTranslated(*entry) : nullptr;
    const std::string text = entry ? format(entry->Message.Value) : "";
    // Skips the work only if entry and text are the same and no translation is there or still on
    // show. When a translation has gone, the switch is still at 1, and the lines below must run to
    // set it back.
    if (entry == Entry && text == _message->Text() && !IsTranslated() && _isTranslatedSwitch->State() != 1) return;

    _message->SetText(text);
    if (IsTranslated()) _translatedMessage->SetText(format(_translatedEntry->Message.Value));
    _isTranslatedSwitch->SetState(IsTranslated());
    // Comes after the texts, because the height is measured from them.
    ResizeSlot();
}

void ChatSlot::UpdateLook() {
    const Look look = LookOf(Entry, _myPlayerId);
    if (look == Look::Line) {
        const ChatShareInfo line = Entry->GetLineShareInfoMessage();
        if (_lineGuildBanner) _lineGuildBanner->Setup(line.OtherGuildId);
        // LineOf keeps the index between -1 and 3998, so the number is from 0 to 3999; index 4 is
        // shown as V.
        _lineInfo->SetText(RomanNumerals::ToRoman(LineOf(line) + 1));
    } else if (look == Look::Crit) {
        const ChatShareInfo crit = Entry->GetCritShareInfoMessage();
        if (_critGuildBanner) _critGuildBanner->Setup(crit.OtherGuildId);
        // The name comes out of a shared message, so its tags are escaped to be shown as text and
        // not read as markup.
        _critInfo->SetText(EscapeTags(crit.SharedName.value_or("")));
        // A count of 2 switches shields 0 and 1 on and the others off.
        for (int i = 0; i < std::ssize(_shields); ++i) _shields[i]->SetState(i < crit.ShieldsCount);
    }
    _messageTypeSwitch->SetState(look);
}

void ChatSlot::UpdateTime() {
    // Stopped before the early return too, or the former entry's refresh could write its time over
    // the new text.
    _timeRefresh.Stop();
    const std::int64_t written = Entry ? Entry->Id.TimestampSeconds() : 0;
    if (written <= 0) return _time->SetText("");
    const auto show = [this, written] {
        _time->SetText([written] {
            return TimeFormatter::TimeTillNow(written, FindLocalization(), GameServices::GetCurrentTimestamp);
        });
    };
    // A disabled slot starts nothing here; OnEnable calls this method again.
    if (IsEnabled()) RunUntilDisabled(_timeRefresh, ShowGrowingAge(written, show));
}

// With a minimum of 40, a message 30 high and an offset of 10 give 50. A translation 60 high with
// an offset of 5 adds 65, so the slot becomes 115 high and the translation's container 65.
void ChatSlot::ResizeSlot() {
    const auto heightOf = [this](const Label& text) { return std::max(_minHeight, text.PreferredSize().Y); };
    float height = heightOf(*_message) + _heightOffset;
    if (IsTranslated() && _translatedMessage) {
        const float translation = heightOf(*_translatedMessage) + _translatedMessageHeightOffset;
        _translatedMessageContainer->Placement.Size.Y = translation;
        height += translation;
    }
    _rectTransform->Placement.Size.Y = height;
}

// ---- Its buttons

void ChatSlot::GoTo() {
    const Look look = LookOf(Entry, _myPlayerId);
    // No entry gives Others, so this check also makes sure that there is an Entry below.
    if (look != Look::Line && look != Look::Crit) return;
    const ChatShareInfo shared = Entry->GetShareInfoMessage();
    const auto battle = Data()->BattleLog.GetBattle(shared.BattleId);
    // A battle that is not in the log is opened as an ordinary one.
    const bool isTournament = battle && battle->Type() == BattleType::Tournament;
    OpenBattlePanel(isTournament ? PanelType::TournamentBattle : PanelType::Battle,
                    {.BattleId = shared.BattleId, .Line = LineOf(shared)});
}

void ChatSlot::Translate() {
    if (!Entry) return;
    // A missing value goes on as nullopt, which keeps it apart from a stated false.
    const auto isTournament = Entry->IsTournament.Present() ? std::optional(Entry->IsTournament.Value) : std::nullopt;
    GameServices::Game()->GuildActions.TranslateGuildChat(Entry->Id.TimestampNano, Entry->Guild2Id.Value,
                                                          Entry->EventId.Value, isTournament);
}

void ChatSlot::OpenCopyMenu() {
    if (!Entry || Entry->Type.Value != ChatMessageType::Normal) return;
    // Closing comes first; afterwards it could close the menu that was just opened.
    CloseAllMenus();
    _copyMenuSwitch->SetState(true);
}

void ChatSlot::CopyMessageToClipboard() {
    // Copies the untranslated message, with server tags replaced as on screen but without the work
    // of MessageFormatter.
    Application::Current().SetClipboard(Entry ? Localization::ReplaceServerTags(Entry->Message.Value) : "");
}

}  // namespace Velmora
