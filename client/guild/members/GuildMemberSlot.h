#pragma once
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

namespace Bridge {
class Guild;
class GuildMember;
}  // namespace Bridge
class HeroImage;
class LastOnlineTimeIndicator;
class UserAvatar;

// One row of a GuildMemberList, with the menu that the viewer's role allows.
class GuildMemberSlot : public Component {
public:
    // `no` counts from 1. A viewer 0 gets no menu.
    void Setup(const Bridge::Guild& guild, std::shared_ptr<const Bridge::GuildMember> guildMember, int no,
               std::int64_t myId);

    // Each asks first.
    void Kick();
    void MakeGuildMaster();
    void MakeDeputy();
    void DemoteDeputy();

protected:
    void OnEnable() override;
    void OnDisable() override { _menuOpened->SetState(false); }

private:
    template <class Action>
    void Ask(const char* tag, Action action);
    void UpdateOnlineIndicator();

    Ref<TextSetter> _name = Field("_name");  // their number, and their name
    Ref<MultiSwitch> _isGuildMaster = Field("_isGuildMaster"), _isDeputy = Field("_isDeputy");
    Ref<MultiSwitch> _isMySlot = Field("_isMySlot", Optional);
    Ref<MultiSwitch> _menuOpened = Field("_menuOpened", Optional);
    Ref<HeroImage> _heroImage = Field("_heroImage");
    Ref<UserAvatar> _userAvatar = Field("_userAvatar");
    Ref<LastOnlineTimeIndicator> _lastOnline = Field("_lastOnline", Optional);
    Ref<MultiSwitch> _managementMenuStateSwitch = Field("_managementMenuStateSwitch", Optional);
    Ref<MultiSwitch> _canMakeAnotherDeputySwitch = Field("_canMakeAnotherDeputySwitch", Optional);

    std::shared_ptr<const Bridge::GuildMember> _guildMember;
};

}  // namespace Velmora
