#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Owner.h"

#include <cstdint>
#include <functional>

namespace Velmora {

// The world that a new player sees before they have a guild. It is written into the root as if the server had sent it,
// under ids that nothing real has, and stays until the root is cleared. Only the gift is announced.
class InitialTutorial_ServerData : public Owner {
public:
    static constexpr std::int64_t OwnGuildId = 0, EnemyGuildId = -1, EnemyMasterId = -11;
    static constexpr std::int64_t BattleId = -3, GiftId = -1;
    static constexpr int SkirmishLine = 9, BattleScore = 7, SeasonDay = 25;

    // Adds both guilds with their members and profiles, and the chat's notice that the player has joined. While this
    // object lives, the player's own member follows their name and look.
    void Setup();

    static void CreateTrainingData();  // the battle around the third training; its last line has the training's teams
    static void AddAttackPointsGift(std::int64_t amount, std::function<void()> onUse);
    static void AnnounceGifts();  // for `onUse`: using the gift takes it out unannounced
    static void AnnouncePlayer();

private:
    bool _followsPlayer = false;
};

}  // namespace Velmora
