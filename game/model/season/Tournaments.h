#pragma once
#include "framework/net/mirror/Tree.h"
#include "game/model/rewards/Reward.h"

namespace Velmora::Bridge {

class StaticTournament : public Entity {
public:
    static std::int64_t KeyOf(const JsonView& json);

    std::uint64_t GetLocationAssetId(int lineIndex) const;

    Primitive<std::string> Type;  // chooses its rewards
    Plain<int> Duration;
    Primitive<std::int64_t> Id;
    Primitive<std::string> NameTag;
    Primitive<std::uint64_t> Location1AssetId, Location2AssetId, Location3AssetId;  // late, middle and first lines
    Primitive<std::uint64_t> HomeIconAssetId, HomeBannerAssetId, LocationPreviewAssetId, HomeCalendarIconAssetId;

protected:
    void List(Members& members) override;
};

class StaticTournaments : public Map<std::int64_t, StaticTournament> {
public:
    std::shared_ptr<const StaticTournament> Get(std::int64_t id) const { return Find(id); }
};

// A date on which a tournament of the catalogue is held.
class Tournament : public Entity {
public:
    Primitive<int> StaticId;
    Primitive<std::int64_t> StartTimestamp, EndTimestamp;
    Primitive<std::int64_t> EndPreviewTimestamp;  // it counts as active until then

protected:
    void List(Members& members) override;
};

class Tournaments : public Array<Tournament> {
public:
    std::shared_ptr<const Tournament> GetActive(std::int64_t now) const;
    std::vector<std::shared_ptr<const Tournament>> GetFutureTournaments(std::int64_t now) const;
};

class TournamentReward : public Reward {
public:
    Primitive<std::int64_t> StaticTrophyId;

protected:
    void List(Members& members) override;
};

class StaticTournamentReward : public Entity {
public:
    Primitive<std::string> Type;
    Primitive<int> PlaceNo;
    TournamentReward Reward;

protected:
    void List(Members& members) override;
};

class StaticTournamentRewards : public Array<StaticTournamentReward> {
public:
    std::shared_ptr<const StaticTournamentReward> Get(std::string_view tournamentType, int place) const;
};

}  // namespace Velmora::Bridge
