#pragma once
#include "game/model/battle/BattleActionsBase.h"

namespace Velmora {

enum class BattleType { None, Battle, BossEvent, Tournament };
constexpr std::string_view NamesOf(BattleType) { return "None Battle BossEvent Tournament"; }

}  // namespace Velmora

namespace Velmora::Bridge {

struct CritAttack {
    std::int64_t AttackerId = 0, OpponentId = 0;
    static constexpr auto Positions = std::tuple{&CritAttack::AttackerId, &CritAttack::OpponentId};
};

// What the server has told of a guild battle, a tournament battle or a boss event. Actions() knows what it means.
// Change it by a document given to the root: a Set on a fighter would leave champion and tank as they were.
class Battle : public Entity {
public:
    BattleType Type() const;  // never None
    void SetType(const Battle& other);

    // The rules of its kind. They end with the battle's next change: ask each time, and never keep the answer.
    const BattleActionsBase& Actions() const;
    template <class T>
    const T* GetActions() const {  // null if the battle goes by other rules
        return dynamic_cast<const T*>(&Actions());
    }

    std::int64_t Id = 0;
    Primitive<std::int64_t> Guild1Id, Guild2Id;
    Primitive<int> LineDurationSec;
    Primitive<int> LinesCount;
    Primitive<int> TotalScore1, TotalScore2;
    Primitive<int> FinishedLinesCount;
    Primitive<int> SeasonDay;
    Primitive<std::int64_t> ScoreSum1, ScoreSum2;  // of the line that finished last
    Primitive<std::int64_t> LiveTimestamp;         // the start of line 0
    BattleLines Lines;
    Primitive<Bridge::CritAttack> CritAttack;  // the latest, which may be of an earlier update
    Primitive<std::int64_t> EndTimestamp;      // of a boss event
    Primitive<std::int64_t> EventId;           // the boss event or the tournament in its catalogue
    Primitive<std::int64_t> MessageId;

    // True from an update that brings all lines until one that brings none. The battle's first arrival doesn't count.
    bool WasFullUpdate = false;

protected:
    void List(Members& members) override;
    void OnUpdate(Change change) override;

private:
    // These are bound to one battle and computed from its content. So a battle that is copied or assigned has none, and
    // makes its own.
    struct Rules {
        Rules() = default;
        Rules(const Rules&) {}
        Rules& operator=(const Rules&) {
            Made = nullptr;
            return *this;
        }

        std::unique_ptr<BattleActionsBase> Made;
    };

    Primitive<std::string> _type;
    mutable Rules _actions;
};

}  // namespace Velmora::Bridge
