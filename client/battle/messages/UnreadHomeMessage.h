#pragma once
#include "client/battle/messages/HomeMessage.h"

namespace Velmora {

namespace Bridge {
class PlayerMessage;
}
class HeroRenderer;
class SkarrowDataLoader;

struct UnreadMessageConfig : HomeMessageConfig {
    bool IsSame(const HomeMessageConfig* other) const override;

    std::shared_ptr<const Bridge::PlayerMessage> Message;
    std::int64_t EndTimestamp = 0;  // above 0: it closes then
};

// The guild master brings a message of the inbox, and a tap opens it. Its template is Widgets/Home/UnreadBubble.
class UnreadHomeMessage : public HomeMessage {
public:
    void Show(std::string key, std::shared_ptr<HomeMessageConfig> config, Callback<> onDisable) override;
    bool IsValid(const HomeMessageConfig* config) const override;
    void Disable() override;

    void OnClickButton();

protected:
    virtual void SetupGuildMaster(const Bridge::GuildMember* guildMaster);  // may be null
    void ShowSpeaker() override;
    void OnDisable() override { Disable(); }

private:
    Ref<MultiSwitch> _senderSwitch = Field("_senderSwitch");
    Ref<MultiSwitch> _hasSpeaker = Field("_hasSpeaker");  // a master who is alone in the guild has none
    Ref<HeroRenderer> _guildMaster = Field("_guildMaster", Optional);

    std::shared_ptr<const UnreadMessageConfig> _config;  // the last one, also after Disable
};

// The same with Kestrow's figure.
class DrevikUnreadHomeMessage : public UnreadHomeMessage {
    void SetupGuildMaster(const Bridge::GuildMember* guildMaster) override;

    Ref<SkarrowDataLoader> _skarrowDataLoader = Field("_skarrowDataLoader");
};

}  // namespace Velmora
