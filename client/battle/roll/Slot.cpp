#include "client/battle/roll/Slot.h"

#include "engine/content/Registered.h"
#include "engine/content/Resources.h"
#include "framework/ui/audio/PlayAudio.h"
#include "framework/ui/switches/MultiSwitch.h"

#include <algorithm>

namespace Velmora {

static const RegisteredSettings<SlotMachineAdjacentFacesConfig> settings{"SlotMachineAdjacentFacesConfig"};
static const Registered<Slot> registered{{"SetAdjacentFaces", &Slot::SetAdjacentFaces},
                                         {"PlaySlowWinAnimationSound", &Slot::PlaySlowWinAnimationSound}};

const SlotMachineAdjacentFacesConfig::FaceConfig& SlotMachineAdjacentFacesConfig::Get(RollSlotType result) const {
    const auto found = std::ranges::find(ConfigsList, result, &FaceConfig::Result);
    return found == ConfigsList.end() ? DefaultConfig : *found;
}

void Slot::FinishRoll(RollSlotType result, RollFinish finish) {
    _result = result;
    _almostWinType.reset();
    Dice::FinishRoll(result, finish);
}

void Slot::FinishAlmostWinRoll(RollSlotType result, RollSlotType almostWinType) {
    Dice::FinishAlmostWinRoll(result, almostWinType);
    _almostWinType = almostWinType;
}

void Slot::SetAdjacentFaces() {
    const auto& faces = _configs->Get(_result);
    _previousFace->SetState(faces.PreviousFace);
    _nextFace->SetState(faces.NextFace);
    _resultFace->SetState(faces.Result);
    if (_almostWinType) _almostWinFace->SetState(*_almostWinType);
    _linkFace->SetState(LinkType());
}

// The face between the missed win and the result's neighbours repeats none of them.
RollSlotType Slot::LinkType() const {
    using enum RollSlotType;
    const auto& faces = _configs->Get(_result);
    for (const RollSlotType link : {Attack, Crit, Energy, BigXp, Shield, Gift})
        if (link != faces.Result && link != faces.NextFace && link != faces.PreviousFace && link != _almostWinType)
            return link;
    return None;
}

void Slot::PlaySlowWinAnimationSound() { _slowWinAnimationSound->Play(); }

}  // namespace Velmora
