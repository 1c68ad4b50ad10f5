/*
 * Fills one row of the guild ranking from a member, their place and their change of place. For a
 * null member the values come from a default GuildMember, so both cases take the same path, and
 * the avatar is hidden.
 */
#include "client/guild/widgets/GuildRankingPositionSlot.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<GuildRankingPositionSlot> registered;

void GuildRankingPositionSlot::Setup(const std::shared_ptr<const Bridge::GuildMember>& guildMember, int no,
                                     int positionChangeState) {
    const Bridge::GuildMember nobody;
    const Bridge::GuildMember& member = guildMember ? *guildMember : nobody;
    const Bridge::Player& player = GameServices::Data()->Player;
    _name->SetText(no, member.NameData.Present() ? member.Name() : "");
    // After a level-up the player's entry among the members still has the old level.
    _level->SetText(guildMember && member.Id == player.Id.Value ? player.Level.Value : member.Level.Value);
    _isGuildMaster->SetState(member.GuildMaster.Value);
    _heroImage->Setup(member.Id);
    _userAvatar->Setup(member.Id, {.Level = true, .CountryFlag = true});
    _userAvatar->Object().SetActive(guildMember != nullptr);
    // The changes -1, 0 and 1 become the switch states 0, 1 and 2.
    _positionChangState->SetState(positionChangeState + 1);
}

}  // namespace Velmora
