#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora::Bridge {

// What a battle paid for one reason.
class GiftDetailsReward : public Entity {
public:
    virtual std::string_view TypeTag() const = 0;
    virtual std::string_view DescriptionTag() const { return {}; }
    bool HasAnyRewards() const { return Xp.Value > 0 || Energy.Value > 0 || SeasonPoints.Value > 0; }

    Primitive<std::int64_t> Xp, Energy, SeasonPoints;

protected:
    void List(Members& members) override;
};

class BattleGiftDetailsReward : public GiftDetailsReward {
public:
    std::string_view TypeTag() const override { return "T_SUMMARY_DETAILS_BATTLE_PARTICIPATION"; }
};

class BattleWinGiftDetailsReward : public GiftDetailsReward {
public:
    std::string_view TypeTag() const override { return "T_SUMMARY_DETAILS_BATTLE_WIN"; }
};

class LineFirstGiftDetailsReward : public GiftDetailsReward {
public:
    std::string_view TypeTag() const override { return "T_SUMMARY_DETAILS_OUTPOST_BEST"; }
};

class LineSecondGiftDetailsReward : public GiftDetailsReward {
public:
    std::string_view TypeTag() const override { return "T_SUMMARY_DETAILS_OUTPOST"; }
};

class TankGiftDetailsReward : public GiftDetailsReward {
public:
    std::string_view TypeTag() const override { return "T_CHARGER"; }
    std::string_view DescriptionTag() const override { return "T_SUMMARY_DETAILS_CHARGER_INFO"; }
};

class ChampionGiftDetailsReward : public GiftDetailsReward {
public:
    std::string_view TypeTag() const override { return "T_CHAMPION"; }
    std::string_view DescriptionTag() const override { return "T_SUMMARY_DETAILS_CHAMPION_INFO"; }
};

class DivisionGiftDetailsReward : public GiftDetailsReward {
public:
    std::string_view TypeTag() const override { return "T_DIVISION_REWARD"; }
};

// The rewards of a battle, reason by reason.
class GiftDetails : public Entity {
public:
    using RewardList = std::vector<std::shared_ptr<const GiftDetailsReward>>;  // copies: they may outlive the gift

    // The division's reward if there is one, then the six others. Those that were not sent are null, or, as defaults,
    // have their tags but no amounts.
    RewardList GetAll() const;
    RewardList GetAllOrDefaults() const;

    BattleGiftDetailsReward Battle;
    BattleWinGiftDetailsReward WinBattle;
    LineFirstGiftDetailsReward LineFirst;
    LineSecondGiftDetailsReward LineSecond;
    TankGiftDetailsReward Tank;
    ChampionGiftDetailsReward Champion;
    DivisionGiftDetailsReward Division;

protected:
    void List(Members& members) override;
};

}  // namespace Velmora::Bridge
