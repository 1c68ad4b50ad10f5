#include "client/battle/scene/BattleLocationBase.h"

#include "client/battle/scene/HeroPlaces.h"
#include "client/shell/GameServices.h"
#include "engine/base/Chance.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

#include <fmt/format.h>

namespace Velmora {

static const Registered<BattleLocationBase> registered{Unnamed};

namespace {

LoggerWrapper Log() { return Services::Log("BattleLocation"); }

std::int64_t PlayerId() { return GameServices::Data()->Player.Id.Value; }

AvatarEmotion EmotionOf(int team, int teamWon) {
    if (teamWon != 1 && teamWon != 2) return AvatarEmotion::Normal;
    return teamWon == team ? AvatarEmotion::Happy : AvatarEmotion::Crying;
}

// One of the line's owners, or nobody.
Ref<BattleHero> GetRandom(const std::vector<Ref<BattleHero>>& team) {
    std::vector<Ref<BattleHero>> candidates;
    for (std::size_t i = 0; i < std::min(team.size(), OwnerPlaces); ++i)
        if (team[i]->FighterId() != 0) candidates.push_back(team[i]);
    return candidates.empty() ? nullptr : candidates[Chance::Below(candidates.size())];
}

}  // namespace

void BattleLocationBase::OnEnable() {
    Listen<ScheduleHeroAttackEventData>(
        [this](const ScheduleHeroAttackEventData& attack) { _scheduledAttacks.push_back(attack); });
    Listen<SkipHeroAttackEventData>([this](const SkipHeroAttackEventData& skip) { _skippedAttacks.push_back(skip); });
    Listen<RollResultEventData>([this] { _skippedAttacks.clear(); });
    Listen<BattleHeroesEventData>(&BattleLocationBase::OnHeroes);
}

void BattleLocationBase::OnDisable() {
    for (const auto& hero : AllHeroes()) Place(*hero, nullptr, 0, AvatarEmotion::Normal);
}

BattleLocationBase::Heroes BattleLocationBase::AllHeroes() const {
    Heroes all = _team1;
    all.push_back(_myHero);
    all.insert(all.end(), _team2.begin(), _team2.end());
    return all;
}

Ref<BattleHero> BattleLocationBase::GetFighter(std::int64_t id) const {
    for (const auto& hero : AllHeroes())
        if (id != 0 && hero->FighterId() == id) return hero;
    return {};
}

void BattleLocationBase::OnHeroes(const BattleHeroesEventData& event) {
    SetupTeams(event);
    if (!event.InitialSetup) {
        Heroes allies = _team1;
        allies.push_back(_myHero);
        PerformAttacks(allies, _team2, event.Team1);
        PerformAttacks(_team2, _team1, event.Team2);
    }
    _scheduledAttacks.clear();
    _skippedAttacks.clear();
    GameServices::Rise(BattleHeroesUpdatedEventData{event.Team1, event.Team2});
}

// ---- Places

void BattleLocationBase::StandOn(const Location& location) {
    const auto stand = [](const Heroes& team, const std::vector<Ref<SceneObject>>& points) {
        for (std::size_t i = 0; i < std::min(team.size(), points.size()); ++i)
            if (points[i]) team[i]->SetupInitialPosition(points[i]->WorldPosition());
    };
    stand(_team1, location.Team1);
    stand(_team2, location.Team2);
    stand({_myHero}, {location.MyHero});
}

void BattleLocationBase::SetupTeams(const BattleHeroesEventData& event) {
    SetupTeam(_team1, event.Team1, true, EmotionOf(1, event.TeamWon));
    SetupTeam(_team2, event.Team2, false, EmotionOf(2, event.TeamWon));
}

void BattleLocationBase::SetupTeam(const Heroes& team, const BattleData::Team& fighters, bool myHeroTeam,
                                   AvatarEmotion emotion) {
    const HeroPlaces places =
        AssignPlaces(fighters, team.size(), myHeroTeam ? std::optional(PlayerId()) : std::nullopt);
    for (std::size_t i = 0; i < team.size(); ++i) Place(*team[i], places.Team[i], static_cast<int>(i) + 1, emotion);
    if (myHeroTeam) Place(*_myHero, places.Mine, -1, places.Mine ? emotion : AvatarEmotion::Normal);
}

void BattleLocationBase::Place(BattleHero& hero, const BattleData::Fighter* fighter, int position,
                               AvatarEmotion emotion) {
    hero.Setup(fighter, position, emotion);
    hero.Object().SetActive(fighter != nullptr);
}

// ---- Attacks

void BattleLocationBase::PerformAttacks(const Heroes& team, const Heroes& otherTeam, const BattleData::Team& fighters) {
    for (const auto& hero : team) {
        const std::int64_t id = hero->FighterId();
        const auto fighter = std::ranges::find(fighters, id, &BattleData::Fighter::Id);
        if (id != 0 && fighter != fighters.end() && fighter->ScoreDiff() > 0 && !TakeSkip(id)) Attack(*hero, otherTeam);
    }
}

bool BattleLocationBase::TakeSkip(std::int64_t attackerId) {
    const auto skip = std::ranges::find(_skippedAttacks, attackerId, &SkipHeroAttackEventData::AttackerId);
    if (skip == _skippedAttacks.end()) return false;
    Log().Info("skipping hero attack id: " + std::to_string(attackerId));
    _skippedAttacks.erase(skip);
    return true;
}

void BattleLocationBase::Attack(BattleHero& attacker, const Heroes& otherTeam) {
    const auto crit =
        std::ranges::find(_scheduledAttacks, attacker.FighterId(), &ScheduleHeroAttackEventData::AttackerId);
    const bool hasTarget = crit != _scheduledAttacks.end() && crit->OpponentId != 0;
    PerformAttack(attacker, hasTarget ? GetFighter(crit->OpponentId) : GetRandom(otherTeam));
}

void BattleLocationBase::PerformAttack(BattleHero& attacker, const Ref<BattleHero>& opponent) {
    if (!opponent)
        return Log().Warning(
            fmt::format("cannot perform attack, animators are null\nattacker: {}\nopponent: ", attacker.FighterId()));

    const auto hit = [opponent, attacker = Ref<BattleHero>(&attacker)] {
        if (!opponent || !attacker) return;
        if (GameServices::GameName() == GameCodeName::Kestrow)
            opponent->GetHit(attacker->WeaponType());
        else
            opponent->GetHit();
    };
    attacker.PerformAttack(opponent->PositionIndex(), opponent->AttackSpot(), Late(hit));
}

}  // namespace Velmora
