// How a screen presents a change of the player's stats itself. It holds the change back in the top bar, at most 10
// frames after it came, and releases it when its own animation is ready. Both name the update that carried it:
//
//     GameServices::Rise(GemsUpdateDelay(player.UpdateNumber()));
//     GameServices::Rise(GemsUpdateExecute(player.UpdateNumber(), _reward->WorldPosition()));
//
// For energy, experience and gems FlyIn.h does that.
#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Namespaces.h"
#include "framework/core/events/EventsHub.h"

namespace Velmora {

enum class Stat { Xp, Energy, Gems, Shields, Level };
constexpr std::string_view NamesOf(Stat) { return "Xp Energy Gems Shields Level"; }

struct DataUpdateDelayEventData : IEventData {
    explicit DataUpdateDelayEventData(int updateNumber) : UpdateNumber(updateNumber) {}
    std::string ToString() const override;

    int UpdateNumber;
};

struct DataUpdateExecute : DataUpdateDelayEventData {
    DataUpdateExecute(int updateNumber, Vector2 animationStart)
        : DataUpdateDelayEventData(updateNumber), AnimationStart(animationStart) {}

    Vector2 AnimationStart;  // on the screen
};

// Update 0 cannot be held back.
template <Stat>
struct UpdateDelay : DataUpdateDelayEventData {
    using DataUpdateDelayEventData::DataUpdateDelayEventData;
};

// Gems and shields fly into the bar as a rule, and the level never does. For the other two the screen chooses.
template <Stat Which>
struct UpdateExecute : DataUpdateExecute {
    static constexpr bool HasChoice = Which == Stat::Energy || Which == Stat::Xp;

    UpdateExecute(int updateNumber, Vector2 animationStart, bool animateCurrency) requires(HasChoice)
        : DataUpdateExecute(updateNumber, animationStart), AnimateCurrency(animateCurrency) {}
    UpdateExecute(int updateNumber, Vector2 animationStart) requires(!HasChoice)
        : DataUpdateExecute(updateNumber, animationStart), AnimateCurrency(Which != Stat::Level) {}

    bool AnimateCurrency;
};

using EnergyUpdateDelay = UpdateDelay<Stat::Energy>;
using XpUpdateDelay = UpdateDelay<Stat::Xp>;
using GemsUpdateDelay = UpdateDelay<Stat::Gems>;
using ShieldsUpdateDelay = UpdateDelay<Stat::Shields>;
using LevelUpdateDelay = UpdateDelay<Stat::Level>;

using EnergyUpdateExecute = UpdateExecute<Stat::Energy>;
using XpUpdateExecute = UpdateExecute<Stat::Xp>;
using GemsUpdateExecute = UpdateExecute<Stat::Gems>;
using ShieldsUpdateExecute = UpdateExecute<Stat::Shields>;
using LevelUpdateExecute = UpdateExecute<Stat::Level>;

}  // namespace Velmora
