/*
 * Describes a tournament's bracket as a flat array of league battles that also have a stage, an
 * end and a type. A stage is only a number on the entries, so whoever wants one stage filters the
 * array by it. The type is kept as the letter that arrived and translated on each call, so it
 * can't lag behind an update.
 */
#pragma once
#include "framework/net/mirror/Array.h"
#include "game/model/battle/ScheduledBattle.h"

namespace Velmora {

enum class TournamentBattleType { None, Normal, For3rd, Final };
// Keep the names in the order of the enumerators above.
constexpr std::string_view NamesOf(TournamentBattleType) { return "None Normal For3rd Final"; }

}  // namespace Velmora

namespace Velmora::Bridge {

class ScheduledTournamentBattle : public ScheduledBattle {
public:
    static TournamentBattleType GetType(std::string_view letter);
    TournamentBattleType Type() const { return GetType(_type.Value); }

    Primitive<int> Stage;
    Primitive<std::int64_t> EndTimestamp;

protected:
    void List(Members& members) override;

private:
    Primitive<std::string> _type;
};

// The bracket of the tournament.
class TournamentBattles : public Array<ScheduledTournamentBattle> {
public:
    std::shared_ptr<const ScheduledTournamentBattle> GetByBattleId(std::int64_t id) const;  // or null
    std::vector<std::shared_ptr<const ScheduledTournamentBattle>> GetByStage(int stage) const;
    std::optional<std::chrono::local_seconds> GetStartDateByStage(int stage) const;  // of its first entry
};

}  // namespace Velmora::Bridge
