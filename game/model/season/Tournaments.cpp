#include "game/model/season/Tournaments.h"

namespace Velmora::Bridge {

void StaticTournament::List(Members& members) {
    members("m", Type)("d", Duration)("id", Id)("nt", NameTag);
    members("i", Location1AssetId)("i2", Location2AssetId)("i3", Location3AssetId);
    members("i4", HomeIconAssetId)("i5", HomeBannerAssetId)("i6", LocationPreviewAssetId);
    members("i7", HomeCalendarIconAssetId);
}

std::int64_t StaticTournament::KeyOf(const JsonView& json) { return json["id"].As<std::int64_t>(); }

std::uint64_t StaticTournament::GetLocationAssetId(int lineIndex) const {
    if (lineIndex < 0 || lineIndex > 7) return Location1AssetId.Value;
    return lineIndex > 4 ? Location2AssetId.Value : Location3AssetId.Value;
}

void Tournament::List(Members& members) {
    members("id", StaticId)("startts", StartTimestamp)("endts", EndTimestamp)("endtsprev", EndPreviewTimestamp);
}

std::shared_ptr<const Tournament> Tournaments::GetActive(std::int64_t now) const {
    return FindIf([&](const Tournament& tournament) {
        return tournament.StartTimestamp.Value <= now && now < tournament.EndPreviewTimestamp.Value;
    });
}

std::vector<std::shared_ptr<const Tournament>> Tournaments::GetFutureTournaments(std::int64_t now) const {
    return FindAll([&](const Tournament& tournament) { return now < tournament.StartTimestamp.Value; });
}

void TournamentReward::List(Members& members) {
    members("trophy", StaticTrophyId);
    Reward::List(members);
}

void StaticTournamentReward::List(Members& members) { members("m", Type)("no", PlaceNo)("reward", Reward); }

std::shared_ptr<const StaticTournamentReward> StaticTournamentRewards::Get(std::string_view tournamentType,
                                                                           int place) const {
    return FindIf([&](const StaticTournamentReward& reward) {
        return reward.Type.Value == tournamentType && reward.PlaceNo.Value == place;
    });
}

}  // namespace Velmora::Bridge
