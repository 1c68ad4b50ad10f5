#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora::Bridge {

// A chest of the catalogue that is on offer in this season.
class SeasonChest : public Entity {
public:
    static std::int64_t KeyOf(const JsonView& json);

    bool CanBeOpenedForKeys() const { return _openForKeys.Value > 0; }
    bool AreMetRequirements(std::int64_t now) const;

    Primitive<std::int64_t> Id;
    Primitive<std::int64_t> StartTimestamp, EndTimestamp;  // 0 sets no limit
    Primitive<std::int64_t> ChestKey;                      // the item that opens it

protected:
    void List(Members& members) override;

private:
    Primitive<int> _openForKeys;
};

class SeasonChestCollection : public Map<std::int64_t, SeasonChest> {};

// The current season.
class Season : public Entity {
public:
    Primitive<int> No;
    Primitive<std::int64_t> StartTimestamp, EndTimestamp;
    SeasonChestCollection Chests;

protected:
    void List(Members& members) override;
};

// Ids of assets.
class StaticSeasonBackground : public Entity {
public:
    Plain<std::uint64_t> MainBackground, PreviewBannerBg, HomeBg, SeasonHubBg;

protected:
    void List(Members& members) override;
};

class StaticSeason : public Entity {
public:
    static int KeyOf(const JsonView& json);

    Primitive<std::string> Name;
    Primitive<int> No;
    StaticSeasonBackground Background;
    Plain<std::uint64_t> GuildTrophyAssetId, PlayerTrophyAssetId, ChestKeyIcon;

protected:
    void List(Members& members) override;
};

// By season number.
class StaticSeasons : public Map<int, StaticSeason> {};

}  // namespace Velmora::Bridge
