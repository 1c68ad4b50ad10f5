/*
 * Builds the three trainings of the first tutorial: two goals fought against dummies, with the ids
 * -1 and -2, and one skirmish between two guilds. Both GetData methods only choose the rewards and
 * leave the rest to WithRewards. That reads the player from the game data, asks GetGuildMaster for
 * the partner in the second training and lets CreateFighters fill both teams of the skirmish.
 * Names and scores are therefore those of the moment of the call, and a later change in the game
 * data does not reach a finished list.
 */
#include "client/tutorial/training/TrainingsDataInitializer.h"

#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/players/HeroLooks.h"
#include "client/tutorial/InitialTutorial_ServerData.h"
#include "engine/base/Chance.h"
#include "framework/ui/ILocalization.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

using World = InitialTutorial_ServerData;

constexpr int LineOwners = 2;

BattleData::Fighter LineOwner(std::int64_t id, std::string name) {
    return {.Id = id, .Name = std::move(name), .LineOwner = true};
}

// Without game data the player becomes a nameless fighter with the id 0, so that the lists can
// still be built.
BattleData::Fighter Player() {
    const auto data = GameServices::Data();
    return data ? LineOwner(data->Player.Id.Value, data->Player.Name.Value) : LineOwner(0, "");
}

BattleData::Fighter Dummy(std::int64_t id) {
    const ILocalization* localization = FindLocalization();
    return LineOwner(id, localization ? localization->Translate("T_DUMMY") : "");
}

}  // namespace

std::shared_ptr<const Bridge::GuildMember> TrainingsDataInitializer::GetGuildMaster() { return OwnGuildMaster(); }

BattleData::Team TrainingsDataInitializer::CreateFighters(std::int64_t guildId, std::pair<int, int> pointsRange) {
    const auto guild = KnownGuild(guildId);
    // A guild that is not known gives an empty team instead of an error.
    if (!guild) return {};
    const auto [least, end] = pointsRange;
    BattleData::Team team;
    int owners = LineOwners;
    for (const auto& member : guild->Members.GetMembers()) {
        const bool isPlayer = member->Id == Player().Id;
        // Below counts from zero, so the range {600, 1000} draws from 400 values and gives 600 to
        // 999. The end must be greater than the start.
        const std::int64_t score = isPlayer ? 0 : least + static_cast<int>(Chance::Below(end - least));
        // The && tests isPlayer first, so the player does not use up one of the two places. If the
        // player stands first in the guild, the second and third members own the line. Both scores
        // start equal.
        team.push_back({.Id = member->Id,
                        .CurrentScore = score,
                        .PreviousScore = score,
                        .Name = member->Name(),
                        .LineOwner = !isPlayer && owners-- > 0});
    }
    return team;
}

std::vector<TrainingData> TrainingsDataInitializer::WithRewards(std::shared_ptr<ItemConfig> first,
                                                                std::shared_ptr<ItemConfig> second) {
    const auto master = GetGuildMaster();
    // Without a guild master a nameless fighter with the id 0 takes the second place, so Team1
    // still faces its two dummies with two fighters.
    std::vector<TrainingData> trainings{
        {.Id = -1,
         .LevelUpStepNo = 10,
         .Goal = TrainingGoal{std::move(first), 2000},
         .Team1 = {Player()},
         .Team2 = {Dummy(HeroLooks::DummyId)}},
        {.Id = -2,
         .LevelUpStepNo = 12,
         .Goal = TrainingGoal{std::move(second), 20000},
         .Team1 = {Player(), master ? LineOwner(master->Id, master->Name()) : LineOwner(0, "")},
         .Team2 = {Dummy(HeroLooks::DummyId), Dummy(World::EnemyMasterId)}},
        {.Id = World::BattleId,
         .LineIndex = World::SkirmishLine,
         .Skirmish = TrainingSkirmish(60, World::EnemyGuildId),
         .Team1 = CreateFighters(World::OwnGuildId, {600, 1000}),
         .Team2 = CreateFighters(World::EnemyGuildId, {800, 2000})}};
    for (TrainingData& training : trainings) training.StepNo = training.PlayButtonStepNo = 1;
    return trainings;
}

std::vector<TrainingData> BasicTrainingsDataInitializer::GetData() const {
    return WithRewards(std::make_shared<SkinItemConfig>(155, 1), std::make_shared<GemItemConfig>(2));
}

std::vector<TrainingData> DrevikTrainingsDataInitializer::GetData() const {
    return WithRewards(LazyReward(), std::make_shared<GemItemConfig>(1));
}

// A worn 501 gives 499 and a worn 506 gives 507. Everything else gives 486, also the 0 that stands
// for missing game data.
std::uint64_t DrevikTrainingsDataInitializer::NewCharacter() {
    constexpr std::uint64_t Rookie = 501, Courier = 499, Rocker = 506, Biker = 507, Sheriff = 486;
    const auto data = GameServices::Data();
    const std::uint64_t worn = data ? data->Player.Skin.Value.SkinColorId : 0;
    return worn == Rookie ? Courier : worn == Rocker ? Biker : Sheriff;
}

std::shared_ptr<SkinItemConfig> DrevikTrainingsDataInitializer::LazyReward() {
    return std::make_shared<LazyEvaluatedSkinItemConfig>(&NewCharacter, 1);
}

}  // namespace Velmora
