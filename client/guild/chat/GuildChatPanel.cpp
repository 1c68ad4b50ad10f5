/*
 * Runs the guild chat screen: it maps conversations to tabs, sends what the player types and moves
 * the list above the soft keyboard. Model changes lead to RefreshChat, which first settles the
 * conversations and the current tab, then refreshes that tab's rows and the button for messages to
 * all. Ordinary messages and confirmed ones to all both go out through Send. Tips wait until the
 * opening animation has ended.
 */
#include "client/guild/chat/GuildChatPanel.h"

#include "client/guild/chat/ChatInputField.h"
#include "client/guild/chat/ChatSearchGuildMemberPanel.h"
#include "client/guild/chat/ChatTab.h"
#include "client/guild/tips/GuildMasterTips.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/ConfirmPanel.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/players/OnlineMarkers.h"
#include "engine/canvas/Window.h"
#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "engine/text/Utf8.h"
#include "framework/core/utils/Collections.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

using GameServices::Data;

namespace {

const Registered<GuildChatPanel> registered{{"ShowChatTab", &GuildChatPanel::ShowChatTab},
                                            {"CloseAllMenus", &GuildChatPanel::CloseAllMenus},
                                            {"SendChatMessage", &GuildChatPanel::SendChatMessage},
                                            {"SendGuildMasterMessage", &GuildChatPanel::SendGuildMasterMessage},
                                            {"OpenPasteMenu", &GuildChatPanel::OpenPasteMenu},
                                            {"PasteFromClipboard", &GuildChatPanel::PasteFromClipboard}};

constexpr float LeftEdge = 10, LoweredEdge = 190;
constexpr double CooldownInfoSeconds = 3;

bool MayWriteToAll() {
    return Data() && (Data()->Player.AmIGuildMaster(Data()->Guilds) || Data()->Player.AmIDeputy(Data()->Guilds));
}

std::int64_t CooldownEnd() {
    const auto guild = OwnGuild();
    return guild ? guild->GmMessageCooldownTs.Value : 0;
}

// The end itself still counts: with an end of 100 the cooldown holds at 100 and is over at 101. An
// end of 0 means that there is none.
bool IsGmMessageCooldownActive() { return CooldownEnd() > 0 && CooldownEnd() >= GameServices::GetCurrentTimestamp(); }

Routine AfterCooldown(std::function<void()> action) {
    co_await Until([] { return !IsGmMessageCooldownActive(); });
    action();
}

bool IsBlank(const std::string& text) { return text.find_first_not_of(" \t\r\n") == text.npos; }

// The last byte of what is left when the former text is taken out.
char TypedCharacter(std::string value, const std::string& former) {
    // An empty former text would be found at the same place without end, hence the check. When
    // "hey" grows to "hey@", what is left is "@".
    if (!former.empty())
        for (std::size_t at = 0; (at = value.find(former, at)) != value.npos;) value.erase(at, former.size());
    return value.empty() ? ' ' : value.back();
}

}  // namespace

void GuildChatPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    ShowChatTab(tabIndex);
}

void GuildChatPanel::RequestRefreshedData() { GameServices::Game()->GuildActions.GetGuildChat(); }

void GuildChatPanel::OnWake() {
    Listen(_inputField->SubmitEvent, [this] { SendChatMessage(); });
    Listen(_inputField->ValueChangedEvent, &GuildChatPanel::OnValueChanged);
}

void GuildChatPanel::OnEnable() {
    Listen<Bridge::Chat>(&GuildChatPanel::RefreshChat);
    Listen<Bridge::Guilds>(&GuildChatPanel::RefreshChat);
    Listen<Bridge::TranslatedChat>(&GuildChatPanel::RefreshChat);
    // The battle log can change without touching the tabs, so a refresh follows only when a
    // conversation differs.
    Listen<Bridge::BattleLog>([this] {
        if (Conversations::Current() != _conversations) RefreshChat();
    });
    Listen(_inputField->OnShowKeyboard, [this](bool show, int height) {
        _keyboardVisible = show;
        _keyboardHeight = height;
    });
    _inputField->SetCharacterLimit(Data() ? Data()->Setup.ChatMaxLen.Value : 0);
    _gmMessageCooldownInfoSwitch->SetState(false);
    UpdateOnlineMarker();
    Run(Every(1, [this] { UpdateOnlineMarker(); }));
    RefreshChat();
}

void GuildChatPanel::OnDisable() {
    _fullyOpened = false;
    _keyboardVisible.reset();
    InputDeselected();
    CloseAllMenus();
}

Routine GuildChatPanel::GenerateShowTween() {
    co_await GamePanel::GenerateShowTween();
    OnOpenAnimationEnded();
}

void GuildChatPanel::OnOpenAnimationEnded() {
    _fullyOpened = true;
    ShowTips();
}

// The tips point at the horn, which only the own guild's tab has.
void GuildChatPanel::ShowTips() {
    const auto stored = GameServices::LocalData();
    if (!_fullyOpened || IsClosed() || !CurrentTab()->IsMyGuild() || !MayWriteToAll()) return;
    if (!stored || stored->SeenGuildMasterChatTips.Get()) return;
    GuildMasterTips::Config tips{.OnFinished =
                                     Late([] { GameServices::LocalData()->SeenGuildMasterChatTips.Set(true); })};
    // The positions are taken this late because the places move with the panel until its opening
    // animation has ended.
    for (const Ref<SceneObject>& place : _gmTipsPositions) tips.CutoutPositions.push_back(place->WorldPosition());
    PanelsManager::Show(PanelType::GuildMasterChatTips, std::move(tips));
}

// ---- Tabs

Ref<ChatTab> GuildChatPanel::CurrentTab() const { return _tabs.at(_currentTab); }

void GuildChatPanel::ShowChatTab(int tab) {
    CloseAllMenus();
    _currentTab = tab >= 0 && tab < std::ssize(_tabs) ? tab : 0;
    RefreshChat();
    ShowTips();
}

void GuildChatPanel::RefreshTabs() {
    // Must be taken before the set is replaced, so that StayWith can look for the same
    // conversation in the new one.
    const Conversation shown = _conversations[ChatTabType{_currentTab}];
    _conversations = Conversations::Current();
    if (IsEnabled()) StayWith(shown);
    for (const Ref<ChatTab>& tab : _tabs) tab->Setup(_conversations[ChatTabType{tab->TabIndex()}]);
    _conversations.ForgetFormerGreetings();

    // An opponent's tab stays when the opponent is gone.
    if (ChatTabType{_currentTab} >= ChatTabType::EventChat && CurrentTab()->IsEmpty()) _currentTab = 0;
    _chatGroupSwitch->SetState(_currentTab);
}

// The end of a battle moves the tabs. What the player has typed must not reach another guild.
void GuildChatPanel::StayWith(const Conversation& shown) {
    if (!shown.Exists() || _conversations[ChatTabType{_currentTab}] == shown) return;
    // If guild 88 moves from the second opponent's tab to the first's, _currentTab goes from 2 to
    // 1 and the typed text stays. If it has no tab any more, the index stays and the text is
    // cleared.
    const int tab =
        IndexOf(_tabs, [&](const auto& each) { return _conversations[ChatTabType{each->TabIndex()}] == shown; });
    if (tab >= 0)
        _currentTab = tab;
    else
        _inputField->SetText("");
}

void GuildChatPanel::RefreshChat() {
    // Comes first because it can change which tab is current.
    RefreshTabs();
    CurrentTab()->RefreshChat();
    if (_fullyOpened)
        RunUntilDisabled(_lastMessageSeen, AfterFrames(1, [this] { CurrentTab()->AfterLastMessageSeen(); }));
    SetupGmMessageButton();
}

void GuildChatPanel::CloseAllMenus() {
    _pasteMenuSwitch->SetState(false);
    for (const Ref<ChatTab>& tab : _tabs) tab->CloseAllMenus();
}

void GuildChatPanel::UpdateOnlineMarker() {
    const auto markers = GameServices::TryGetService<OnlineMarkers>();
    _onlineLabel->SetText(markers && Data() ? markers->GuildOnlineCounter(Data()->Player.GuildId.Value) : 0);
}

// ---- Writing

void GuildChatPanel::SendChatMessage() {
    if (!IsBlank(_inputField->Text())) Send(_inputField->Text());
}

void GuildChatPanel::Send(std::string message) {
    if (CurrentTab()->IsEmpty()) return;  // a request that names nobody would reach the own guild
    // Copied before the field is emptied. It is the field's text and not the message, so a refused
    // "/all hello" comes back as "hello". If the player has typed something new by then, that is
    // left alone.
    const auto giveBack = [this, typed = _inputField->Text()] {
        if (_inputField->Text().empty()) _inputField->SetText(typed);
    };
    _inputField->SetText("");
    CurrentTab()->SendChatMessage(message, LateUntilDisabled(giveBack));
}

void GuildChatPanel::OnValueChanged(const std::string& value) {
    const char typed = TypedCharacter(value, _currentValue);
    const bool hasGrown = CharacterCount(_currentValue) < CharacterCount(value);
    // Growth rules out deleting: "a@b" cut to "a@" also ends in '@' but opens nothing. The
    // previous character rules out a doubled sign, as when "a@" becomes "a@@".
    const bool beginsMention = hasGrown && typed == '@' && _previousChar != '@';
    _previousChar = typed;
    _currentValue = value;
    if (beginsMention)  // the field takes what is typed until the list has opened its own
        PanelsManager::Show(PanelType::ChatSearchGuildMember, ChatSearchGuildMemberPanel::Config{_inputField});
}

void GuildChatPanel::OpenPasteMenu() {
    // This closes the paste menu too, so it has to come before the switch is turned on.
    CloseAllMenus();
    _pasteMenuSwitch->SetState(true);
}

void GuildChatPanel::PasteFromClipboard() { _inputField->AppendClipboard(); }

// ---- Writing to all

void GuildChatPanel::SetupGmMessageButton() {
    _gmMessageButtonSwitch->SetState(CurrentTab()->IsMyGuild() && MayWriteToAll());
    _gmMessageButtonCooldownSwitch->SetState(IsGmMessageCooldownActive());
    // The button frees itself when the cooldown ends, without waiting for another refresh.
    if (IsGmMessageCooldownActive())
        RunUntilDisabled(_gmButtonUpdate, AfterCooldown([this] { _gmMessageButtonCooldownSwitch->SetState(false); }));
}

void GuildChatPanel::SendGuildMasterMessage() {
    // Otherwise the first press's timer would hide the second one's notice: pressed again after 2
    // seconds, it would vanish 1 second later.
    _hideCooldownInfo.Stop();
    _gmMessageCooldownInfoSwitch->SetState(IsGmMessageCooldownActive());
    if (IsGmMessageCooldownActive()) {
        _cooldownTimer->SetTimer(GameServices::GetCurrentTimestamp, CooldownEnd());
        return RunUntilDisabled(_hideCooldownInfo,
                                After(CooldownInfoSeconds, [this] { _gmMessageCooldownInfoSwitch->SetState(false); }));
    }
    if (IsBlank(_inputField->Text()) || !CurrentTab()->IsMyGuild() || !MayWriteToAll()) return;
    const auto onAnswer = [this](bool isYes) {
        // The field is read when the player confirms, not when the button was pressed. "hello"
        // goes out as "/all hello".
        if (isYes) Send("/all " + _inputField->Text());
    };
    ConfirmPanel::Show({.OnConfirm = Late(onAnswer), .TranslationTag = "T_GUILD_MESSAGE_WARNING"});
}

// ---- The soft keyboard

// The input field sends a notice in each frame while the keyboard is up. Without a new one the keyboard has gone.
void GuildChatPanel::OnLateUpdate() {
    // Empty means that no keyboard is being followed. A notice that it shows sets true, and this
    // run then raises the list and sets false. If the next run still finds false, no such notice
    // has come in between, so the list is lowered and the field loses its selection.
    if (!_keyboardVisible) return;
    if (*_keyboardVisible) {
        InputSelected(_keyboardHeight);
        _keyboardVisible = false;
    } else {
        InputDeselected();
        Input::Current().Select(nullptr);
        _keyboardVisible.reset();
    }
}

void GuildChatPanel::InputSelected(int keyboardHeight) {
    // Turns window pixels into layout height: a keyboard of 600 in a window of 2400 gives 0.25, so
    // the edge stands at a quarter of DEFAULT_HEIGHT plus the input field's height. The cast keeps
    // the fraction, which a division of whole numbers would drop.
    const float share = static_cast<float>(keyboardHeight) / Window::Current().PixelSize().Y;
    SetLowerEdge(DEFAULT_HEIGHT * share + _inputFieldContainer->LocalRect().Size().Y);
    CurrentTab()->ShowLastMessage();
    _keyboardWorkaround->SetActive(true);
}

void GuildChatPanel::InputDeselected() {
    _keyboardWorkaround->SetActive(false);
    SetLowerEdge(LoweredEdge);
}

void GuildChatPanel::SetLowerEdge(float height) {
    // Moves just the left and lower edges. The opposite corner is passed back as it was.
    _chatContainer->Placement.SetOffsets({LeftEdge, height}, _chatContainer->Placement.OffsetMax());
}

}  // namespace Velmora
