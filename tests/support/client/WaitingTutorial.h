#pragma once
#include "client/tutorial/TutorialManager.h"

namespace Velmora {

// Waits in its only step. Without an endpoint every request carries that step.
struct WaitingTutorial : Tutorial {
    explicit WaitingTutorial(TutorialManager& manager, std::string saveOnEndpoint = {}) {
        auto step = std::make_shared<TutorialStep>();
        step->OnStart = [&manager] { manager.SetShouldWait(true); };
        step->SaveOnEndpoint = std::move(saveOnEndpoint);
        Script = {step};
    }
    int Version() const override { return 1; }
    int InitStep() const override { return 0; }
    std::string Type() const override { return "waiting"; }
    bool IsCompleted() const override { return false; }
    const TutorialSteps& Steps() const override { return Script; }

    TutorialSteps Script;
};

}  // namespace Velmora
