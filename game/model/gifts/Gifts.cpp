#include "game/model/gifts/Gifts.h"

#include "framework/core/Services.h"
#include "game/model/gifts/GiftSelect.h"

#include <algorithm>

namespace Velmora::Bridge {
namespace {

bool IsBattleResult(Gift::Group group) {
    return group == Gift::Group::Battle || group == Gift::Group::BattleTournament;
}

template <class... Kinds>
GiftDetails::RewardList CopiesOf(const Kinds&... rewards) {
    return {std::make_shared<Kinds>(rewards)...};
}

}  // namespace

void Gift::List(Members& members) {
    members("sender", SenderId)("layout", Layout)("expts", _expirationTs);
    members("type", Type)("type2", Type2)("type3", Type3)("cnt", Amount)("cnt2", Amount2)("cnt3", Amount3);
    members("skin1", Skin1)("skin1_amount", Skin1Amount)("skin2", Skin2)("skin2_amount", Skin2Amount);
    members("details", Details)("g1", GuildId1)("g2", GuildId2)("r1", Score1)("r2", Score2);
    members("pg", PlayerGuild)("season_day", SeasonDay)("battle_tournament_type", _battleTournamentType);
    members("champion_id", ChampionId)("champion_guild_id", ChampionGuildId)("champion_sc", ChampionScore);
    members("tank_id", TankId)("tank_guild_id", TankGuildId)("tank_sc", TankScore);
    members("own_sc", OwnChampionScore)("own_shc", OwnTankScore);
    members("guild_id", GuildId)("seid", StaticEventId)("trophy_id", RewardTrophyId)("season_no", SeasonNumber);
    members("rank", Rank)("tournament_stage", Stage)("place_no", PlaceNo)("win", Promotion);
    Award::List(members);
}

Gift::Group Gift::GetGroup() const {
    switch (Type.Value) {
        case GiftType::XpLost: return Group::XpLost;
        case GiftType::ShLost: return Group::ShieldLost;
        case GiftType::XpProtect: return Group::XpProtect;
        default: return Layout.Value;
    }
}

bool Gift::IsVisible() const {
    const Group group = GetGroup();
    return group < Group::League || group > Group::TournamentFinished;
}

TournamentBattleType Gift::BattleTournamentType() const {
    return ScheduledTournamentBattle::GetType(_battleTournamentType.Value);
}

bool Gift::HasRewardToClaim() const {
    const Group group = GetGroup();
    return group == Group::Normal || group == Group::Facebook || IsBattleResult(group);
}

bool Gift::HasAttackPoints() const {
    return std::ranges::any_of(Amounts(), [](const auto& part) { return IsAttackPoints(part.first); });
}

std::array<std::pair<GiftType, std::int64_t>, 3> Gift::Amounts() const {
    return {{{Type.Value, Amount.Value}, {Type2.Value, Amount2.Value}, {Type3.Value, Amount3.Value}}};
}

std::shared_ptr<ItemConfig> Gift::GetFrom(const Primitive<GiftType>& type, const Primitive<std::int64_t>& amount) {
    if (!amount.Present()) return nullptr;
    const std::uint64_t count = std::max<std::int64_t>(amount.Value, 0);
    switch (type.Value) {
        case GiftType::Xp:
        case GiftType::SuperXp: return std::make_shared<XpItemConfig>(count);
        case GiftType::Energy:
        case GiftType::SuperEnergy: return std::make_shared<EnergyItemConfig>(count);
        case GiftType::Score:
        case GiftType::SuperScore: return std::make_shared<AttackPointsItemConfig>(count);
        case GiftType::SeasonPassPoints: return std::make_shared<SeasonPointsItemConfig>(count);
        case GiftType::Gems: return std::make_shared<GemItemConfig>(count);
        default: return nullptr;
    }
}

ItemConfigs Gift::GetRewardItems() const {
    ItemConfigs items;
    if (Skin1.Value != 0) items.push_back(std::make_shared<SkinItemConfig>(Skin1.Value, Skin1Amount.ValueOr(1)));
    if (Skin2.Value != 0) items.push_back(std::make_shared<SkinItemConfig>(Skin2.Value, Skin2Amount.ValueOr(1)));
    for (const auto& item : {GetFrom(Type, Amount), GetFrom(Type2, Amount2), GetFrom(Type3, Amount3)})
        if (item) items.push_back(item);
    if (items.empty()) Services::Log("GAME").Info("missing reward");
    return items;
}

bool Gift::IsSecondGuild(std::optional<std::int64_t> guildId) const {
    if (PlayerGuild.Present()) guildId = PlayerGuild.Value;
    return guildId == GuildId2.Value && guildId != GuildId1.Value;
}

std::int64_t Gift::GetGuild1(std::optional<std::int64_t> myGuildId) const {
    return IsSecondGuild(myGuildId) ? GuildId2.Value : GuildId1.Value;
}

std::int64_t Gift::GetGuild2(std::optional<std::int64_t> myGuildId) const {
    return IsSecondGuild(myGuildId) ? GuildId1.Value : GuildId2.Value;
}

std::int64_t Gift::GetScore1(std::optional<std::int64_t> myGuildId) const {
    return IsSecondGuild(myGuildId) ? Score2.Value : Score1.Value;
}

std::int64_t Gift::GetScore2(std::optional<std::int64_t> myGuildId) const {
    return IsSecondGuild(myGuildId) ? Score1.Value : Score2.Value;
}

bool Gift::GetBattleResult(std::int64_t myGuildId) const {
    return GetGuild1(myGuildId) == PlayerGuild.ValueOr(myGuildId) && GetScore1(myGuildId) > GetScore2(myGuildId);
}

void Gifts::PreloadCache() const {
    if (_cache.Value) return;
    AwardList inbox, battles, hidden;
    for (const auto& gift : SortedAwards()) {
        if (gift->Id == 0) continue;
        AwardList& list = !gift->IsVisible() ? hidden : IsBattleResult(gift->GetGroup()) ? battles : inbox;
        list.push_back(gift);
    }
    _cache.Value = std::move(inbox);
    _battleGifts.Value = std::move(battles);
    _hiddenGifts.Value = std::move(hidden);
}

std::shared_ptr<Gift> Gifts::GetNewestGift() const { return Inbox().empty() ? nullptr : Inbox().front(); }

Gifts::AwardList Gifts::GetNewGifts(std::int64_t lastSeenTimestamp) const {
    return {Inbox().begin(), Inbox().begin() + GetUnseenGiftsCount(lastSeenTimestamp)};
}

int Gifts::GetUnseenGiftsCount(std::int64_t lastSeenTimestamp) const {
    return static_cast<int>(
        std::ranges::count_if(Inbox(), [&](const auto& gift) { return gift->Timestamp.Value > lastSeenTimestamp; }));
}

Gifts::AwardList Gifts::GetBattleGifts() const {
    PreloadCache();
    return _battleGifts.Value;
}

Gifts::AwardList Gifts::GetAllHiddenGifts(Gift::Group group) const {
    PreloadCache();
    AwardList gifts = _hiddenGifts.Value;
    std::erase_if(gifts, [&](const auto& gift) { return gift->GetGroup() != group; });
    return gifts;
}

std::shared_ptr<Gift> Gifts::GetFirstHiddenGift(Gift::Group group) const {
    const AwardList gifts = GetAllHiddenGifts(group);
    return gifts.empty() ? nullptr : gifts.front();
}

void GiftDetailsReward::List(Members& members) { members("xp", Xp)("en", Energy)("spass", SeasonPoints); }

void GiftDetails::List(Members& members) {
    members("Battle", Battle)("WinBattle", WinBattle)("Line1st", LineFirst)("Line2nd", LineSecond);
    members("Tank", Tank)("Champion", Champion)("Division", Division);
}

GiftDetails::RewardList GiftDetails::GetAll() const {
    RewardList rewards = GetAllOrDefaults();
    for (auto& reward : rewards)
        if (!reward->Present()) reward = nullptr;
    return rewards;
}

GiftDetails::RewardList GiftDetails::GetAllOrDefaults() const {
    RewardList rewards = CopiesOf(Division, Battle, WinBattle, LineFirst, LineSecond, Tank, Champion);
    if (!Division.Present()) rewards.erase(rewards.begin());
    return rewards;
}

void GiftToSend::List(Members& members) { members("t", Type)("v", Amount)("pl", PlayerId); }

std::shared_ptr<const GiftToSend> GiftSelect::GetSelection(int index) const {
    return index >= 0 && std::cmp_less(index, Size()) ? Share((*this)[index]) : nullptr;
}

}  // namespace Velmora::Bridge
