#pragma once
#include "client/guild/chat/Conversation.h"
#include "client/shell/panels/GamePanel.h"

namespace Tessane {
class GenericTimerBehaviour;
class MultiSwitch;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

class ChatInputField;
class ChatTab;

// The chat: five conversations, and one input row for the one in sight. It is opened with a ChatTabType as its tab
// index. Opening it asks for nothing: messages come with the login and as pushes.
class GuildChatPanel : public GamePanel {
public:
    static constexpr float DEFAULT_HEIGHT = 1136;

    PanelType Type() const override { return PanelType::GuildChat; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;

    void ShowChatTab(int tab);
    void CloseAllMenus();

    void SendChatMessage();
    void SendGuildMasterMessage();  // to all members, after a question
    void OpenPasteMenu();
    void PasteFromClipboard();

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnLateUpdate() override;
    void OnDisable() override;
    Routine GenerateShowTween() override;

private:
    Ref<ChatTab> CurrentTab() const;
    void RefreshTabs();
    void StayWith(const Conversation& shown);
    void RefreshChat();
    void UpdateOnlineMarker();
    void OnOpenAnimationEnded();
    void ShowTips();

    void Send(std::string message);
    void OnValueChanged(const std::string& value);
    void SetupGmMessageButton();

    void InputSelected(int keyboardHeight);
    void InputDeselected();
    void SetLowerEdge(float height);

    Ref<ChatInputField> _inputField = Field("_inputField");
    Ref<SceneObject> _inputFieldContainer = Field("_inputFieldContainer");
    Ref<SceneObject> _chatContainer = Field("_chatContainer");
    Ref<TextSetter> _onlineLabel = Field("_onlineLabel");
    Ref<MultiSwitch> _pasteMenuSwitch = Field("_pasteMenuSwitch");
    Ref<MultiSwitch> _chatGroupSwitch = Field("_chatGroupSwitch");
    Ref<MultiSwitch> _gmMessageButtonSwitch = Field("_gmMessageButtonSwitch");
    Ref<MultiSwitch> _gmMessageButtonCooldownSwitch = Field("_gmMessageButtonCooldownSwitch");
    Ref<MultiSwitch> _gmMessageCooldownInfoSwitch = Field("_gmMessageCooldownInfoSwitch");
    Ref<GenericTimerBehaviour> _cooldownTimer = Field("_cooldownTimer");
    std::vector<Ref<ChatTab>> _tabs = Field("_tabs");  // in the order of their index
    Ref<SceneObject> _keyboardWorkaround = Field("_keyboardWorkaround");
    std::vector<Ref<SceneObject>> _gmTipsPositions = Field("_gmTipsPositions");

    Conversations _conversations;
    Latest _hideCooldownInfo, _gmButtonUpdate, _lastMessageSeen;
    std::string _currentValue;
    char _previousChar = ' ';
    int _currentTab = 0;
    bool _fullyOpened = false;
    std::optional<bool> _keyboardVisible;  // as the last notice said; none once it has gone
    int _keyboardHeight = 0;
};

}  // namespace Velmora
