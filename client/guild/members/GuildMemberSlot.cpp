#include "client/guild/members/GuildMemberSlot.h"

#include "client/guild/members/GuildMemberList.h"
#include "client/guild/members/MemberRules.h"
#include "client/hero/portrait/HeroImage.h"
#include "client/shell/GameServices.h"
#include "client/shell/players/LastOnlineTimeIndicator.h"
#include "client/shell/players/OnlineMarkers.h"
#include "client/shell/players/UserAvatar.h"
#include "engine/content/Registered.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<GuildMemberSlot> registered{{"Kick", &GuildMemberSlot::Kick},
                                                    {"MakeGuildMaster", &GuildMemberSlot::MakeGuildMaster},
                                                    {"MakeDeputy", &GuildMemberSlot::MakeDeputy},
                                                    {"DemoteDeputy", &GuildMemberSlot::DemoteDeputy}};

void GuildMemberSlot::Setup(const Bridge::Guild& guild, std::shared_ptr<const Bridge::GuildMember> guildMember, int no,
                            std::int64_t myId) {
    const bool isAnother = !_guildMember || _guildMember->Id != guildMember->Id;
    _guildMember = std::move(guildMember);
    const Bridge::GuildMember& member = *_guildMember;
    _name->SetText(no, member.Name());
    _isGuildMaster->SetState(member.GuildMaster.Value);
    _isDeputy->SetState(member.Deputy.Value);
    _isMySlot->SetState(member.Id == myId);
    _canMakeAnotherDeputySwitch->SetState(CanMakeAnotherDeputy(guild));
    const int menu = static_cast<int>(GetManagementMenuState(guild, member, myId));
    if (isAnother || menu != _managementMenuStateSwitch->State()) _menuOpened->SetState(false);
    _managementMenuStateSwitch->SetState(menu);
    _heroImage->Setup(member.Id, AvatarEmotion::Normal);
    _userAvatar->Setup(member.Id, {.Level = true, .Online = true, .CountryFlag = true, .DivisionLevelCap = true});
    UpdateOnlineIndicator();
}

void GuildMemberSlot::OnEnable() {
    UpdateOnlineIndicator();
    Run(Every(1, [this] { UpdateOnlineIndicator(); }));
}

void GuildMemberSlot::UpdateOnlineIndicator() {
    if (!_lastOnline || !_guildMember) return;
    const auto markers = GameServices::TryGetService<OnlineMarkers>();
    const bool isOnline = markers && markers->IsOnline(_guildMember->Id);  // the player always is
    const std::int64_t lastSeen = isOnline ? GameServices::GetCurrentTimestamp() : _guildMember->LastTimestamp();
    _lastOnline->Setup(lastSeen != 0 ? std::optional(lastSeen) : std::nullopt);
}

// The list waits for the answer: by then this row may show somebody else, or be gone.
template <class Action>
void GuildMemberSlot::Ask(const char* tag, Action action) {
    if (!_guildMember || _guildMember->Id == 0) return;
    Object().GetAbove<GuildMemberList>()->AskFirst(tag, _guildMember->Name(), [action, id = _guildMember->Id] {
        std::invoke(action, GameServices::Game()->GuildActions, id);
    });
}

void GuildMemberSlot::Kick() {
    Ask("T_GUILD_KICK_PLAYER_WARNING", [](GuildActions& actions, std::int64_t id) { actions.RemoveGuildMember(id); });
}

void GuildMemberSlot::MakeGuildMaster() { Ask("T_MAKE_GUILD_MASTER_WARNING", &GuildActions::MakeGuildMaster); }
void GuildMemberSlot::MakeDeputy() { Ask("T_MAKE_DEPUTY_WARNING", &GuildActions::MakeDeputy); }
void GuildMemberSlot::DemoteDeputy() { Ask("T_DEMOTE_DEPUTY_WARNING", &GuildActions::DemoteDeputy); }

}  // namespace Velmora
