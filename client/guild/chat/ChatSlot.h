#pragma once
#include "client/guild/chat/Conversation.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {
class TextSetter;
}

namespace Velmora {

class GuildBanner;
class UserAvatar;

// One message: who wrote what and when, or the battle that they have shared. Its templates are Widgets/Chat/Message and
// the home screen's Widgets/Chat/Preview.
class ChatSlot : public Component {
public:
    // The states of "_messageTypeSwitch".
    enum class Look { Others, Mine, Special, Line, Crit, MasterToAll, DeputyToAll };

    // The translation comes from the model. A call costs little while the row's texts stay the same.
    virtual void Setup(const ChatMessage& entry, std::int64_t myGuildId, Callback<> beforeOpenMenu);
    virtual std::optional<Vector2> GmPinButtonPosition() const { return std::nullopt; }
    bool IsTranslated() const { return _translatedEntry != nullptr; }
    void ResizeSlot();

    void GoTo();
    void Translate();
    void OpenCopyMenu();
    void CopyMessageToClipboard();
    void HideMenus() { _copyMenuSwitch->SetState(false); }
    void CloseAllMenus() { _beforeOpenMenu(); }  // of the other rows too

    ChatMessage Entry;

protected:
    void OnEnable() override;

private:
    void UpdateSenderName(const ChatMessage& entry, std::int64_t myGuildId);
    void UpdateTexts(const ChatMessage& entry, std::int64_t myGuildId);
    void UpdateLook();
    void UpdateTime();

    Ref<Label> _message = Field("_message");
    Ref<Label> _sender = Field("_sender");
    Ref<TextSetter> _time = Field("_time");
    float _heightOffset = Field("_heightOffset", 0.0f);
    float _minHeight = Field("_minHeight", 0.0f);
    Ref<SceneObject> _rectTransform = Field("_rectTransform", SameObject);
    Ref<MultiSwitch> _messageTypeSwitch = Field("_messageTypeSwitch");
    Ref<UserAvatar> _avatar = Field("_avatar", Optional);
    Ref<TextSetter> _critInfo = Field("_critInfo");
    Ref<GuildBanner> _critGuildBanner = Field("_critGuildBanner", Optional);
    std::vector<Ref<MultiSwitch>> _shields = Field("_shields");
    Ref<TextSetter> _lineInfo = Field("_lineInfo");
    Ref<GuildBanner> _lineGuildBanner = Field("_lineGuildBanner", Optional);
    Ref<MultiSwitch> _copyMenuSwitch = Field("_copyMenuSwitch", Optional);
    Ref<MultiSwitch> _canBeTranslatedSwitch = Field("_canBeTranslatedSwitch", Optional);
    Ref<Label> _translatedMessage = Field("_translatedMessage", Optional);
    Ref<MultiSwitch> _isTranslatedSwitch = Field("_isTranslatedSwitch", Optional);
    Ref<SceneObject> _translatedMessageContainer = Field("_translatedMessageContainer", Optional);
    float _translatedMessageHeightOffset = Field("_translatedMessageHeightOffset", 0.0f);

    std::shared_ptr<Bridge::TranslatedChatEntry> _translatedEntry;
    std::int64_t _myPlayerId = 0;
    Latest _timeRefresh;
    Callback<> _beforeOpenMenu;
};

}  // namespace Velmora
