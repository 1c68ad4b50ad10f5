#include "client/battle/roll/Dice.h"

#include "engine/base/Chance.h"
#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/audio/PlayAudio.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr std::size_t RotationsCount = 5;

const Registered<Dice> registered{{"RollAnimationFinished", &Dice::RollAnimationFinished},
                                  {"PostRollAnimationFinished", &Dice::PostRollAnimationFinished},
                                  {"ShowReward1", &Dice::ShowReward1},
                                  {"ShowReward2", &Dice::ShowReward2},
                                  {"PlaySlowAnimationSound", &Dice::PlaySlowAnimationSound},
                                  {"PlayFastAnimationSound", &Dice::PlayFastAnimationSound}};

int FaceOf(RollSlotType symbol) {
    switch (symbol) {
        case RollSlotType::Energy: return 0;
        case RollSlotType::Xp: return 1;
        case RollSlotType::BigXp: return 2;
        case RollSlotType::Attack: return 3;
        case RollSlotType::Gift: return 4;
        case RollSlotType::Crit: return 5;
        case RollSlotType::Shield: return 6;
        case RollSlotType::None: break;
    }
    Services::Log().Warning(fmt::format("unknown slot to animation key {}", static_cast<int>(symbol)));
    return 0;
}

}  // namespace

void Dice::StartRoll(int diceId) {
    ResetTriggers();
    _animator->SetInteger("diceID", diceId);
    _animator->SetTrigger("start");
}

void Dice::FinishRoll(RollSlotType result, RollFinish finish) {
    ResetTriggers();
    _animator->SetInteger("rotation", static_cast<int>(Chance::Below(RotationsCount)));
    _animator->SetInteger("amountOfTypesRolled", static_cast<int>(finish));
    _animator->SetInteger("face", FaceOf(result));
    _animator->SetTrigger("roll");
}

void Dice::FinishAlmostWinRoll(RollSlotType result, RollSlotType /*almostWinType*/) {
    FinishRoll(result, RollFinish::AlmostWin);
}

void Dice::ShowWin(bool isWin) {
    _animator->SetBool("isWin", isWin);
    _animator->SetTrigger("showWin");
}

void Dice::ResetState() {
    _animator->SetTrigger("init");
    Object().SetLocalPosition(_defaultPosition);
    Object().Placement.Scale = {1, 1};
    ResetTriggers();
}

void Dice::ResetTriggers() {
    for (const char* trigger : {"roll", "start", "showWin"}) _animator->ResetTrigger(trigger);
}

void Dice::PlaySlowAnimationSound() { _slowAnimationSound->Play(); }
void Dice::PlayFastAnimationSound() { _fastAnimationSound->Play(); }

}  // namespace Velmora
