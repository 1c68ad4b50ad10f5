#include "client/battle/messages/UnreadHomeMessage.h"

#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/hero/inbox/PlayerMessagePopup.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/gifts/PlayerMessages.h"
#include "game/model/guild/Guilds.h"

namespace Velmora {

namespace {

const Registered<UnreadHomeMessage> registered{{"OnClickButton", &UnreadHomeMessage::OnClickButton}};
const Registered<DrevikUnreadHomeMessage> drevik;

std::optional<Bridge::PlayerSkin> SkinOf(const Bridge::GuildMember* member) {
    return member && member->Skin.Present() ? std::optional(member->Skin.Value) : std::nullopt;
}

}  // namespace

bool UnreadMessageConfig::IsSame(const HomeMessageConfig* other) const {
    const auto* unread = dynamic_cast<const UnreadMessageConfig*>(other);
    return unread && HomeMessageConfig::IsSame(other) && unread->EndTimestamp == EndTimestamp &&
           (Message && unread->Message ? Message->Id == unread->Message->Id : Message == unread->Message);
}

bool UnreadHomeMessage::IsValid(const HomeMessageConfig* config) const {
    return dynamic_cast<const UnreadMessageConfig*>(config);
}

void UnreadHomeMessage::Show(std::string key, std::shared_ptr<HomeMessageConfig> config, Callback<> onDisable) {
    _config = std::static_pointer_cast<UnreadMessageConfig>(config);
    HomeMessage::Show(std::move(key), std::move(config), std::move(onDisable));
    _senderSwitch->SetState(true);
    CloseAt(_config->EndTimestamp);
    ShowSpeaker();
}

void UnreadHomeMessage::ShowSpeaker() {
    const auto speaker = Speaker();
    _hasSpeaker->SetState(speaker != nullptr);
    SetupGuildMaster(speaker.get());
}

void UnreadHomeMessage::Disable() {
    if (!_config) return;
    _senderSwitch->SetState(false);
    HomeMessage::Disable();
}

void UnreadHomeMessage::OnClickButton() {
    if (_config && _config->Message)
        PanelsManager::Show(PanelType::PlayerMessagePopup, PlayerMessagePopup::Config{_config->Message});
}

void UnreadHomeMessage::SetupGuildMaster(const Bridge::GuildMember* guildMaster) {
    if (_guildMaster)
        _guildMaster->Setup(SkinOf(guildMaster), guildMaster ? guildMaster->Mount : Bridge::PlayerMount{},
                            guildMaster ? guildMaster->Id : 0);
}

void DrevikUnreadHomeMessage::SetupGuildMaster(const Bridge::GuildMember* guildMaster) {
    _skarrowDataLoader->Load(SkinOf(guildMaster), guildMaster ? guildMaster->Id : 0);
}

}  // namespace Velmora
