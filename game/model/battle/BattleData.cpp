/*
 * Answers questions about how lines, fighters and a player changed between two states, and writes
 * those changes as text. Lines and fighters carry a current and a previous score, and the change
 * is the difference. The TryGet methods look a line up through FindLine and return nothing if it
 * is not held, which keeps a missing line apart from a score of 0. ToString writes the battle and
 * the player parts independently of each other.
 */
#include "game/model/battle/BattleData.h"

#include <algorithm>
#include <fmt/format.h>

namespace Velmora {
namespace {

std::string TextOf(const BattleData::Team& team) {
    std::vector<std::string> texts;
    // The number after "score" is the fighter's change, whereas the team scores of the line are
    // printed as current totals.
    for (const auto& fighter : team) texts.push_back(fmt::format("id: {} score: {}", fighter.Id, fighter.ScoreDiff()));
    return fmt::to_string(fmt::join(texts, "        \n"));
}

std::string TextOf(const BattleData::Line& line) {
    return fmt::format("line index: {}\nscore team 1: {}\nscore team 2: {}\nteam 1: {}\nteam 2: {}", line.LineIndex,
                       line.CurrentScoreTeam1, line.CurrentScoreTeam2, TextOf(line.FightersTeam1),
                       TextOf(line.FightersTeam2));
}

}  // namespace

// Both scores start at the fighter's present one, so the new entry shows no change until one of
// them is set anew. Only a LineOwner of 1 makes an owner; an unset one does not.
BattleData::Fighter BattleData::Fighter::CreateFrom(std::int64_t battleId, int lineIndex,
                                                    const Bridge::FighterLog& fighter) {
    return {.Id = fighter.Id.Value,
            .BattleId = battleId,
            .LineIndex = lineIndex,
            .CurrentScore = fighter.Score.Value,
            .PreviousScore = fighter.Score.Value,
            .Name = fighter.Name(),
            .LineOwner = fighter.LineOwner.Value == 1};
}

const BattleData::Fighter* BattleData::Line::FindChanged(std::int64_t playerId) const {
    // The pointer leads into this line's own lists, so it ends when they are changed or the line
    // goes away.
    for (const Team* team : {&FightersTeam1, &FightersTeam2})
        if (const auto found = std::ranges::find(*team, playerId, &Fighter::Id); found != team->end()) return &*found;
    return nullptr;
}

void BattleData::AddUpdate(int updateNumber) {
    // Numbers keep the order in which they first came: 4, 5, 4 is kept as 4, 5.
    if (std::ranges::find(_updates, updateNumber) == _updates.end()) _updates.push_back(updateNumber);
}

void BattleData::AddUpdate(std::span<const int> updateNumbers) {
    for (const int number : updateNumbers) AddUpdate(number);
}

const BattleData::Line* BattleData::FindLine(int index) const {
    // The search goes by the stored LineIndex, because a line's position in Lines need not be its
    // index.
    const auto found = std::ranges::find(Lines, index, &Line::LineIndex);
    return found == Lines.end() ? nullptr : &*found;
}

std::optional<LineScore> BattleData::TryGetLineScore(int index) const {
    const Line* line = FindLine(index);
    if (!line) return std::nullopt;
    return LineScore{line->CurrentScoreTeam1, line->CurrentScoreTeam2};
}

std::optional<LineScore> BattleData::TryGetLineScoreChange(int index) const {
    const Line* line = FindLine(index);
    if (!line) return std::nullopt;
    // With 120 now and 100 before, the change is 20.
    return LineScore{line->CurrentScoreTeam1 - line->PrevScoreTeam1, line->CurrentScoreTeam2 - line->PrevScoreTeam2};
}

std::optional<std::int64_t> BattleData::TryGetLinePlayerScoreChange(int index, std::int64_t playerId) const {
    const Line* line = FindLine(index);
    if (!line) return std::nullopt;
    const Fighter* fighter = line->FindChanged(playerId);
    // There are three answers: nothing if the line is not held, 0 if it is but the player is not
    // among its changed fighters, and otherwise their change.
    return fighter ? fighter->ScoreDiff() : 0;
}

std::optional<BattleData::FullTeams> BattleData::TryGetFullTeams(int index) const {
    const Line* line = FindLine(index);
    if (!line) return std::nullopt;
    // These come from the full lists, not from the changed fighters that FindChanged searches.
    return FullTeams{line->FullTeam1, line->FullTeam2};
}

std::string BattleData::ToString() const {
    std::string text = fmt::format("update id(s): {}\nrequest id: {}", fmt::join(_updates, ", "), _requestId);
    // The test is whether an id is there, not what it is, so an id of 0 is written too.
    if (BattleId) {
        text += fmt::format("\nbattle id: {}\n lines:", *BattleId);
        for (const Line& line : Lines) text += '\n' + TextOf(line);
    }
    // Xp and energy are written as changes: 150 after 120 gives 30.
    if (PlayerId)
        text += fmt::format("\nplayer id: {}\nxp: {}\nenergy: {}", *PlayerId, PlayerCurrentXp - PlayerPreviousXp,
                            PlayerCurrentEnergy - PlayerPreviousEnergy);
    return text;
}

}  // namespace Velmora
