#pragma once
#include "client/battle/roll/Dice.h"

namespace Tessane {
class MultiSwitch;
}

namespace Velmora {

// A settings file: what a reel shows above and below each result.
struct SlotMachineAdjacentFacesConfig {
    struct FaceConfig {
        RollSlotType NextFace = Field("NextFace", RollSlotType::None);
        RollSlotType Result = Field("Result", RollSlotType::None);
        RollSlotType PreviousFace = Field("PreviousFace", RollSlotType::None);
    };
    const FaceConfig& Get(RollSlotType result) const;

    std::vector<FaceConfig> ConfigsList = Field("_configsList");
    FaceConfig DefaultConfig = Field("_defaultConfig").As<FaceConfig>();
};

// A reel of Kestrow's slot machine: a die that also shows the neighbours of its result, and what passes before them.
class Slot : public Dice {
public:
    void FinishRoll(RollSlotType result, RollFinish finish) override;
    void FinishAlmostWinRoll(RollSlotType result, RollSlotType almostWinType) override;

    // Moments of the clips.
    void SetAdjacentFaces();
    void PlaySlowWinAnimationSound();

private:
    RollSlotType LinkType() const;

    std::shared_ptr<const SlotMachineAdjacentFacesConfig> _configs = Field("_configs");
    Ref<MultiSwitch> _previousFace = Field("_previousFace"), _resultFace = Field("_resultFace");
    Ref<MultiSwitch> _nextFace = Field("_nextFace"), _linkFace = Field("_linkFace");
    Ref<MultiSwitch> _almostWinFace = Field("_almostWinFace");
    Ref<PlayAudio> _slowWinAnimationSound = Field("_slowWinAnimationSound");

    RollSlotType _result = RollSlotType::None;
    std::optional<RollSlotType> _almostWinType;
};

}  // namespace Velmora
