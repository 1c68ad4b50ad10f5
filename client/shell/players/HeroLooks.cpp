/*
 * Keeps the last known skin and mount of each player in two maps, which are filled in two ways.
 * GetSkin and GetMount search the model for a player who is not in the map yet and store the find
 * silently. The listeners take in updates of the player, guilds, profiles and battles, and pass
 * changed records to Notice, which compares, stores and raises the event. Update numbers
 * remembered for each source keep old records from being handled again.
 */
#include "client/shell/players/HeroLooks.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/SkinChangedEventData.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

const Registered<HeroLooks> registered;

// Shows `take` each record of the player, the best first, until it answers true.
template <class Take>
void SearchModel(std::int64_t playerId, Take take) {
    const auto data = GameServices::Data();
    if (!data) return;
    // Each source gives a null pointer when it lacks the player, and the search then moves on to
    // the next one.
    const auto takeIfThere = [&](const auto& hero) { return hero && take(hero->Skin, hero->Mount); };
    if (takeIfThere(data->Player.Id.Value == playerId ? &data->Player : nullptr)) return;
    if (takeIfThere(data->Guilds.FindGuildMember(playerId))) return;
    if (takeIfThere(data->BattleLog.GetAnyBattleFighter(playerId))) return;
    takeIfThere(data->PlayersInfo.GetPlayer(playerId));
}

std::array<std::uint64_t, 13> KeyOf(const Bridge::PlayerSkin& skin) {
    // The key depends on the static skins as well, so the same skin can get another key once they
    // are there, and Notice then takes it for a change.
    const auto data = GameServices::Data();
    return skin.GetRawDataWithAdditionalSKins(data ? &data->StaticSkins : nullptr);
}

// An update with only a score or a level leaves the look as it was. That look may be older than what another source has
// told since.
template <class Hero>
bool HasLookAfter(const Hero& hero, int updateNumber) {
    // Either part is enough, because Notice handles skin and mount together.
    return hero.Skin.UpdateNumber() > updateNumber || hero.Mount.UpdateNumber() > updateNumber;
}

std::vector<std::int64_t> BattlesInSight(const Bridge::BattleLog& battles) {
    const std::int64_t guildId = GameServices::Data()->Player.GuildId.Value, now = GameServices::GetCurrentTimestamp();
    std::vector<std::int64_t> ids{battles.GetCurrentBattle(guildId, now),
                                  battles.GetCurrentTournamentBattle(guildId, now)};
    if (const auto localData = GameServices::LocalData())
        ids.insert(ids.end(), localData->ObservedBattles.begin(), localData->ObservedBattles.end());
    // A zero stands for no battle here; OnBattleLog drops it.
    ids.push_back(battles.GetCurrentBossEvent(now).value_or(0));
    return ids;
}

}  // namespace

void HeroLooks::OnWake() {
    GameServices::AddService(this);
    Listen<Bridge::Player>(
        [this](const Bridge::Player& player) { Notice(player.Id.Value, player.Skin, player.Mount); });
    Listen<Bridge::Guilds>(&HeroLooks::OnGuilds);
    Listen<Bridge::PlayersInfo>(&HeroLooks::OnPlayersInfo);
    Listen<Bridge::BattleLog>(&HeroLooks::OnBattleLog);

    Bridge::PlayerSkin dummy;
    dummy.Load(_dummySkinValues);
    // With this entry in the map, GetSkin finds the dummy without searching the model or asking
    // the server.
    StoreSkin(DummyId, dummy);
}

Bridge::PlayerSkin HeroLooks::GetSkin(std::int64_t playerId) {
    if (!_skins.contains(playerId))
        SearchModel(playerId, [&](const KnownSkin& skin, const Bridge::PlayerMount&) {
            if (skin.Present()) StoreSkin(playerId, skin.Value);
            // A record without a skin does not end the search, as a later source may have one.
            return skin.Present();
        });
    if (const auto known = _skins.find(playerId); known != _skins.end()) return known->second.PlayerSkin;

    if (const auto game = GameServices::TryGetService<Gameplay>();
        game && game->PlayerActions.GetMissingProfile(playerId))
        Services::Log().Info(fmt::format("skin not found for player, downloading\nplayer id: {}", playerId));
    return {};
}

Bridge::PlayerMount HeroLooks::GetMount(std::int64_t playerId, std::int64_t currentTimestamp) {
    if (!_mounts.contains(playerId))
        SearchModel(playerId, [&](const KnownSkin&, const Bridge::PlayerMount& mount) {
            StoreMount(playerId, mount);
            // Unlike for the skin, the first record ends the search even without a mount: having
            // none is an answer too, and a later source must not bring back an old one.
            return true;
        });
    const auto known = _mounts.find(playerId);
    // A mount that is no longer active stays in the map, where Notice still needs it for its
    // comparison.
    return known != _mounts.end() && known->second.IsActive(currentTimestamp) ? known->second : Bridge::PlayerMount();
}

void HeroLooks::StoreSkin(std::int64_t playerId, const Bridge::PlayerSkin& skin) {
    _skins[playerId] = {KeyOf(skin), skin};
}

void HeroLooks::StoreMount(std::int64_t playerId, const Bridge::PlayerMount& mount) {
    if (mount.Present())
        _mounts[playerId] = mount;
    else
        _mounts.erase(playerId);
}

void HeroLooks::Notice(std::int64_t playerId, const KnownSkin& givenSkin, const Bridge::PlayerMount& givenMount) {
    const Bridge::Player& player = GameServices::Data()->Player;
    const bool isOwn = playerId == player.Id.Value;
    // For the own player the model's Player outranks what a guild, a profile or a battle says, so
    // an older copy there cannot replace the current look.
    const KnownSkin& skin = isOwn ? player.Skin : givenSkin;
    const Bridge::PlayerMount& mount = isOwn ? player.Mount : givenMount;
    // Without a skin nothing is stored or raised, not even for a new mount.
    if (!skin.Present()) return;

    const auto knownMount = _mounts.find(playerId);
    // The end time counts too, so the same mount with a longer term is a change. An absent mount
    // is never the same, which leads StoreMount to erase what was known.
    const bool isSameMount = mount.Present() && knownMount != _mounts.end() &&
                             knownMount->second.Id.Value == mount.Id.Value &&
                             knownMount->second.ExpiredTime.Value == mount.ExpiredTime.Value;
    const auto knownSkin = _skins.find(playerId);
    const bool isSameSkin = knownSkin != _skins.end() && knownSkin->second.Key == KeyOf(skin.Value);
    // Both are stored before the event is raised, so a listener that calls GetSkin or GetMount
    // gets the new look.
    if (!isSameMount) StoreMount(playerId, mount);
    if (!isSameSkin) StoreSkin(playerId, skin.Value);
    if (!isSameMount || !isSameSkin) GameServices::Rise(SkinChangedEventData{playerId, skin.Value, mount});
}

void HeroLooks::OnGuilds(const Bridge::Guilds& guilds) {
    // The mark moves up at once, while the loop compares with the former one: with 5 handled and
    // an update 7, the mark becomes 7 and records numbered 6 or 7 pass. The maximum keeps a lower
    // number from setting it back.
    const int handled = std::exchange(_handledGuilds, std::max(_handledGuilds, guilds.UpdateNumber()));
    for (const auto& [id, guild] : guilds) {
        // A guild whose list of members has not moved is skipped whole, which saves looking at
        // each member.
        if (guild->Members.UpdateNumber() <= handled) continue;
        for (const auto& member : guild->Members.GetMembers())
            if (HasLookAfter(*member, handled)) Notice(member->Id, member->Skin, member->Mount);
    }
}

void HeroLooks::OnPlayersInfo(const Bridge::PlayersInfo& profiles) {
    const int handled = std::exchange(_handledProfiles, std::max(_handledProfiles, profiles.UpdateNumber()));
    for (const auto& [id, profile] : profiles)
        if (HasLookAfter(*profile, handled)) Notice(id, profile->Skin, profile->Mount);
}

void HeroLooks::OnBattleLog(const Bridge::BattleLog& battles) {
    const int handled = std::exchange(_handledBattles, std::max(_handledBattles, battles.UpdateNumber()));
    // The mark above covers the whole log, though the loop visits just these battles. A fighter
    // elsewhere who is not known yet is found when GetSkin searches the log.
    for (const std::int64_t battleId : BattlesInSight(battles)) {
        const auto battle = battleId > 0 ? battles.GetBattle(battleId) : nullptr;
        if (!battle) continue;
        for (const auto& [line, fighters] : battle->Lines) {
            if (fighters->UpdateNumber() <= handled) continue;
            for (const auto& [id, fighter] : *fighters)
                if (HasLookAfter(*fighter, handled)) Notice(id, fighter->Skin, fighter->Mount);
        }
    }
}

}  // namespace Velmora
