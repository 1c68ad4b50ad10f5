// The three trainings of the first tutorial, for Trainings::Initialize. The tutorial's world must be there before.
#pragma once
#include "client/tutorial/training/TrainingData.h"

namespace Velmora {

namespace Bridge {
class GuildMember;
}

class TrainingsDataInitializer {
public:
    virtual ~TrainingsDataInitializer() = default;
    virtual std::vector<TrainingData> GetData() const = 0;

    static std::shared_ptr<const Bridge::GuildMember> GetGuildMaster();  // of the player's guild, or null
    // All members of a guild, with scores from the first number up to the second, which is left out. The player has
    // none, and the first two others own the line.
    static BattleData::Team CreateFighters(std::int64_t guildId, std::pair<int, int> pointsRange);

protected:
    // The products differ only in what the two goals give.
    static std::vector<TrainingData> WithRewards(std::shared_ptr<ItemConfig> first, std::shared_ptr<ItemConfig> second);
};

class BasicTrainingsDataInitializer final : public TrainingsDataInitializer {  // Velmora's
public:
    std::vector<TrainingData> GetData() const override;
};

class DrevikTrainingsDataInitializer final : public TrainingsDataInitializer {  // Kestrow's
public:
    std::vector<TrainingData> GetData() const override;
    // One of the player's group of characters, whom they meet in the next editor.
    static std::uint64_t NewCharacter();
    // The reward decides which character it is when it is first asked for its id.
    static std::shared_ptr<SkinItemConfig> LazyReward();
};

}  // namespace Velmora
