#pragma once
#include "game/model/battle/BattleActionsBase.h"

#include <span>

namespace Velmora {

// What one update from the server changes in the watched battle and in the player's own values. It is a copy, so a
// screen may keep it until its animation is due. Team 1 is the player's.
class BattleData {
public:
    struct Fighter {
        // The previous score is the same as the current one.
        static Fighter CreateFrom(std::int64_t battleId, int lineIndex, const Bridge::FighterLog& fighter);

        std::int64_t ScoreDiff() const { return CurrentScore - PreviousScore; }

        std::int64_t Id = 0;
        std::int64_t BattleId = 0;
        int LineIndex = 0;
        std::int64_t CurrentScore = 0, PreviousScore = 0;
        std::string Name{};
        bool LineOwner = false;
    };
    using Team = std::vector<Fighter>;

    struct Line {
        int LineIndex = -1;
        std::int64_t PrevScoreTeam1 = 0, PrevScoreTeam2 = 0;
        std::int64_t CurrentScoreTeam1 = 0, CurrentScoreTeam2 = 0;
        // The fighters that the update carried. Those that it removed come last, with a score of 0.
        Team FightersTeam1{}, FightersTeam2{};
        Team FullTeam1{}, FullTeam2{};  // all who are there after the update, as SortFighters orders them

        const Fighter* FindChanged(std::int64_t playerId) const;  // or null
    };

    struct FullTeams {
        Team Team1, Team2;
    };

    BattleData(int updateNumber, int requestId) : _requestId(requestId), _updates{updateNumber} {}

    const std::vector<int>& UpdateNumbers() const { return _updates; }  // each once
    void AddUpdate(int updateNumber);
    void AddUpdate(std::span<const int> updateNumbers);

    // Nothing for a line that the update did not carry.
    std::optional<LineScore> TryGetLineScore(int index) const;
    std::optional<LineScore> TryGetLineScoreChange(int index) const;
    std::optional<std::int64_t> TryGetLinePlayerScoreChange(int index, std::int64_t playerId) const;
    std::optional<FullTeams> TryGetFullTeams(int index) const;

    std::string ToString() const;

    bool IsMyPlayerData = false;

    std::optional<std::int64_t> BattleId;                 // absent if the update carried no lines
    int LineIndex = 0;                                    // the first of Lines
    std::vector<Line> Lines;                              // in the update's order
    std::int64_t CritAttackerId = 0, CritOpponentId = 0;  // 0 unless this very update tells of a crit

    std::optional<std::int64_t> PlayerId;  // present if the update carried it, or the player as a fighter
    std::int64_t PlayerCurrentXp = 0, PlayerPreviousXp = 0;  // all four are 0 unless it carried the player
    std::int64_t PlayerCurrentEnergy = 0, PlayerPreviousEnergy = 0;

private:
    const Line* FindLine(int index) const;

    int _requestId;  // of the last roll that had been sent
    std::vector<int> _updates;
};

// The events hub raises it before it announces the members of the root that the same update has changed.
struct BattleActionEventData {
    BattleData Data;
    bool ForceUpdate = false;  // one line is watched and no roll awaits its answer: show the player's own data at once
};

}  // namespace Velmora
