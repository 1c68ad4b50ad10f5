#pragma once
#include "client/hero/portrait/HeroImage.h"
#include "client/shell/players/UserAvatar.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/guild/Guilds.h"

namespace Velmora {

// A member at their place in the guild's ranking by level. Its template is Widgets/Guild/RankingSlot.
class GuildRankingPositionSlot : public Component {
public:
    // The member may be null. A state of 1 marks them as moved up, and -1 as moved down.
    void Setup(const std::shared_ptr<const Bridge::GuildMember>& guildMember, int no, int positionChangeState);

private:
    Ref<TextSetter> _name = Field("_name");
    Ref<TextSetter> _level = Field("_level");
    Ref<MultiSwitch> _isGuildMaster = Field("_isGuildMaster");
    Ref<HeroImage> _heroImage = Field("_heroImage");
    Ref<UserAvatar> _userAvatar = Field("_userAvatar");
    Ref<MultiSwitch> _positionChangState = Field("_positionChangState");
};

}  // namespace Velmora
