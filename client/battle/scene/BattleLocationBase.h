#pragma once
#include "client/battle/BattleEvents.h"
#include "client/battle/scene/BattleHero.h"
#include "client/battle/scene/Location.h"

namespace Velmora {

// The scene behind a battle screen. It holds both teams, places them and lets them attack, and hears of everything by
// events. A derived scene brings the ground, and may change who stands where and who is struck.
class BattleLocationBase : public Component {
public:
    virtual void Setup(std::int64_t battleId, int lineIndex) = 0;  // before the first heroes of a showing
    Ref<BattleHero> GetFighter(std::int64_t id) const;             // or missing

protected:
    using Heroes = std::vector<Ref<BattleHero>>;

    void OnEnable() override;
    void OnDisable() override;

    virtual void OnHeroes(const BattleHeroesEventData& event);
    virtual void SetupTeams(const BattleHeroesEventData& event);
    virtual void Attack(BattleHero& attacker, const Heroes& otherTeam);

    void StandOn(const Location& location);
    Heroes AllHeroes() const;
    static void Place(BattleHero& hero, const BattleData::Fighter* fighter, int position, AvatarEmotion emotion);

    Heroes _team1 = Field("_team1"), _team2 = Field("_team2");
    Ref<BattleHero> _myHero = Field("_myHero");

private:
    void SetupTeam(const Heroes& team, const BattleData::Team& fighters, bool myHeroTeam, AvatarEmotion emotion);
    void PerformAttacks(const Heroes& team, const Heroes& otherTeam, const BattleData::Team& fighters);
    void PerformAttack(BattleHero& attacker, const Ref<BattleHero>& opponent);
    bool TakeSkip(std::int64_t attackerId);

    // Both hold for the next heroes only.
    std::vector<ScheduleHeroAttackEventData> _scheduledAttacks;
    std::vector<SkipHeroAttackEventData> _skippedAttacks;
};

}  // namespace Velmora
