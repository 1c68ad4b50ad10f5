#include "client/battle/messages/GuildMasterHomeMessageConfig.h"
#include "client/battle/messages/HomeMessages.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/players/MessageFormatter.h"
#include "client/shell/start/Localization.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {

namespace {

constexpr const char* Key = "guild_master_message";

// Offers the bubble of the message that is pinned in the guild's chat.
class GuildMasterMessage : public Component {
    void OnEnable() override {
        Listen<Bridge::Guilds>(&GuildMasterMessage::Refresh);
        Listen<Bridge::TranslatedChat>(&GuildMasterMessage::Refresh);
        Listen<TutorialStoppedEventData>(&GuildMasterMessage::Refresh);
        Refresh();
    }

    void Refresh() {
        const auto guild = OwnGuild();
        const auto entry = guild ? GameServices::Data()->ChatPinnedMessage.Get() : nullptr;
        if (!entry || guild->PinExpiredTs.Value < GameServices::GetCurrentTimestamp())
            return _homeMessage->RemoveKey(Key);

        const auto translated = GameServices::Data()->TranslatedChat.GetTranslated(*entry);
        const std::string& text =
            translated && translated->Message.Present() ? translated->Message.Value : entry->Message.Value;
        const auto config = std::make_shared<GuildMasterHomeMessageConfig>();
        config->Msg = MessageFormatter::FormatMessage(Localization::ReplaceServerTags(text), guild->Id);
        config->Priority = 1;
        config->ShowSeasonPassBanner = config->ShowHomeIcons = config->ShowGuildMaster = config->FlipCloudIfGm = true;
        config->EndTimestamp = guild->PinExpiredTs.Value;
        _homeMessage->AddOrUpdate(Key, config);
    }

    Ref<HomeMessages> _homeMessage = Field("_homeMessage");
};

const Registered<GuildMasterMessage> registered;

}  // namespace

}  // namespace Velmora
