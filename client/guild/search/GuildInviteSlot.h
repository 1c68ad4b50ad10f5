#pragma once
#include "client/guild/widgets/GuildBanner.h"
#include "client/guild/widgets/GuildCountryFlag.h"
#include "client/shell/players/UserAvatar.h"
#include "engine/text/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/guild/GuildInvitations.h"

namespace Velmora {

// An invitation, to accept or to decline. Its template is Widgets/Guild/InviteSlot.
class GuildInviteSlot : public Component {
public:
    void Setup(const Bridge::GuildInvitation& invitation, int maxGuildSize);
    void Accept();
    void Reject();

private:
    Ref<UserAvatar> _avatar = Field("_avatar");
    Ref<TextSetter> _description = Field("_description");
    Ref<Label> _name = Field("_name");
    Ref<TextSetter> _counter = Field("_counter");
    Ref<GuildBanner> _guildBanner = Field("_guildBanner");
    Ref<GuildCountryFlag> _countryFlag = Field("_countryFlag");
    Ref<Label> _message = Field("_message", Optional);
    Ref<MultiSwitch> _messageActiveSwitch = Field("_messageActiveSwitch", Optional);

    std::optional<std::int64_t> _invitationId;  // none before the first Setup
    std::int64_t _guildId = 0;                  // 0 while the guild is not known
};

}  // namespace Velmora
