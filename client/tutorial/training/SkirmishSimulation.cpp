/*
 * Plans attacks for the made-up fighters and applies them to the training's data when they land.
 * Refresh and FinalPhase put each attack in a pending list and also answer it to the caller, who
 * must hand it back to Land at its time. A fighter with a pending attack isn't drawn again. Scores
 * used for planning include the pending points, so that they aren't planned for twice.
 */
#include "client/tutorial/training/SkirmishSimulation.h"

#include "engine/base/Chance.h"

#include <algorithm>

namespace Velmora {

namespace {

using Attack = SkirmishSimulation::ScheduledAttack;

constexpr std::int64_t WinningLead = 200;
constexpr std::int64_t LeastScore = 333, ScoreRange = 333;
constexpr float OwnFactor = 2, EnemyFactor = 2.5;
constexpr float LeastDelay = 2, LongestDelay = 8;

std::int64_t Sum(const SkirmishSimulation::Attacks& attacks) {
    std::int64_t sum = 0;
    for (const Attack& attack : attacks) sum += attack.Score;
    return sum;
}

// Cuts off the fraction, so 7.9 seconds become 7.
std::int64_t WholeBetween(float from, float to) { return static_cast<std::int64_t>(Chance::Between(from, to)); }

// At 0 to 0 both teams count as even, which also avoids a division by zero.
float ShareOf(std::int64_t score, std::int64_t all) {
    return all == 0 ? 0.5f : static_cast<float>(score) / static_cast<float>(all);
}

}  // namespace

// Before the start this moves along with `now`. After it, the call may be the one that fixes the
// skirmish's end, although the method is const.
std::int64_t SkirmishSimulation::FinalPhaseTimestamp(std::int64_t now) const {
    return _data.Skirmish->EndTimestamp(now) - LastAttacksSeconds;
}

std::int64_t SkirmishSimulation::OwnScore() const { return _data.CurrentScore() + Sum(_scheduledAttack1); }
std::int64_t SkirmishSimulation::EnemyScore() const { return _data.EnemyScore() + Sum(_scheduledAttack2); }

std::vector<std::int64_t> SkirmishSimulation::FreeFighters(const BattleData::Team& team, const Attacks& pending) const {
    std::vector<std::int64_t> ids;
    for (const BattleData::Fighter& fighter : team)
        if (fighter.Id != _playerId && std::ranges::count(pending, fighter.Id, &Attack::Id) == 0)
            ids.push_back(fighter.Id);
    return ids;
}

std::int64_t SkirmishSimulation::RandomPlayer(const BattleData::Team& team, const Attacks& pending) const {
    const std::vector<std::int64_t> ids = FreeFighters(team, pending);
    return ids.empty() ? 0 : ids[Chance::Below(ids.size())];
}

SkirmishSimulation::Attacks SkirmishSimulation::Refresh(std::int64_t now) {
    // Both scores are taken before either draw, so the own team's new attack doesn't weaken or
    // strengthen the enemy's.
    const std::int64_t own = OwnScore(), enemy = EnemyScore();
    Attacks attacks;
    const auto draw = [&](const BattleData::Team& team, Attacks& pending, float factor, std::int64_t score) {
        const std::int64_t id = RandomPlayer(team, pending);
        const auto strength = static_cast<float>(LeastScore + Chance::Below(ScoreRange));
        const std::int64_t delay = WholeBetween(LeastDelay, LongestDelay);
        if (id == 0) return;
        // With 1000 own points against 3000 and a strength of 400, the own attack gets 2 * 0.75 *
        // 400 = 600 and the enemy's 2.5 * 0.25 * 400 = 250.
        const auto gain = static_cast<std::int64_t>(factor * (1 - ShareOf(score, own + enemy)) * strength);
        attacks.push_back(pending.emplace_back(Attack{id, gain, now + delay}));
    };
    draw(_data.Team1, _scheduledAttack1, OwnFactor, own);
    draw(_data.Team2, _scheduledAttack2, EnemyFactor, enemy);
    return attacks;
}

float SkirmishSimulation::SecondsToNextRefresh() { return Chance::Between(4, 8); }

SkirmishSimulation::Attacks SkirmishSimulation::FinalPhase(std::int64_t now) {
    // What the own team lacks for a lead of 200: at 1000 against 1100 it is 300. If it is below 0,
    // the loop plans nothing.
    std::int64_t deficit = WinningLead - OwnScore() + EnemyScore();
    // A fighter with an attack under way can't make another, and gets no share.
    const std::int64_t mates = std::ssize(FreeFighters(_data.Team1, _scheduledAttack1));
    if (mates < 1) return {};

    // Each attack brings at least an equal share of the deficit, and at least 333. With four free
    // mates, 3000 gives 750 each, while 300 gives 333.
    const auto least = static_cast<float>(std::max(deficit / mates, LeastScore));
    const auto latest = static_cast<float>(std::max<std::int64_t>(_data.Skirmish->EndTimestamp(now) - now, 0));
    // With less than two seconds left, the attacks may land at once, so that the range doesn't
    // turn round.
    const float earliest = latest < LeastDelay ? 0 : LeastDelay;
    Attacks attacks;
    while (deficit >= 0 && std::ssize(attacks) < mates) {
        const std::int64_t score = WholeBetween(least, least + ScoreRange);
        // Finds somebody in each round, because a round takes one fighter from the free ones and
        // there are at most `mates` rounds.
        const std::int64_t id = RandomPlayer(_data.Team1, _scheduledAttack1);
        attacks.push_back(_scheduledAttack1.emplace_back(Attack{id, score, now + WholeBetween(earliest, latest)}));
        deficit -= score;
    }
    return attacks;
}

std::optional<BattleData::FullTeams> SkirmishSimulation::Land(const ScheduledAttack& attack, std::int64_t now) {
    // The points leave the pending list before they are added to the data, or drop out if the
    // attack doesn't count.
    for (Attacks* pending : {&_scheduledAttack1, &_scheduledAttack2})
        std::erase_if(*pending, [&](const Attack& other) { return other.Id == attack.Id; });
    const bool isOpponent = std::ranges::count(_data.Team2, attack.Id, &BattleData::Fighter::Id) > 0;
    if (isOpponent && now > FinalPhaseTimestamp(now)) return std::nullopt;
    return _data.ChangeScore(attack.Id, attack.Score);
}

}  // namespace Velmora
