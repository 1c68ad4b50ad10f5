#pragma once
#include "client/battle/GuildPair.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"

namespace Velmora {

class GuildMembersOnline;
class GuildPower;

// Both guilds of a battle, with its hours until it begins and its result from then on.
class BattlePreviewHeader : public Component {
public:
    void Setup(std::shared_ptr<const Bridge::Battle> battle, std::int64_t myGuildId);  // the battle may be null
    virtual void SetupBattleCounter();

protected:
    TextSetter& BattleCounter() const { return *_battleCounter; }

    std::shared_ptr<const Bridge::Battle> _battle;

private:
    void Refresh();
    void ShowTimes();

    Ref<GuildPair> _guilds = Field("_guilds");
    Ref<GuildPower> _guildPower1 = Field("_guildPower1"), _guildPower2 = Field("_guildPower2");
    Ref<GuildMembersOnline> _membersOnline1 = Field("_membersOnline1"), _membersOnline2 = Field("_membersOnline2");
    Ref<MultiSwitch> _isKnownSwitch = Field("_isKnownSwitch");
    Ref<MultiSwitch> _battleStateSwitch = Field("_battleStateSwitch");  // 1: it has begun
    Ref<TextSetter> _time = Field("_time");                             // start and end
    Ref<TextSetter> _battleCounter = Field("_battleCounter");
    Ref<GenericTimerBehaviour> _startTimer = Field("_startTimer"), _endTimer = Field("_endTimer");

    std::int64_t _myGuildId = 0;
    Latest _timeCheck;
};

}  // namespace Velmora
