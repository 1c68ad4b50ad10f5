#pragma once
#include "client/tutorial/InitialTutorial_ServerData.h"
#include "framework/ui/tutorial/Tutorial.h"

namespace Velmora {

// Leads a new player of the running product from his first login into a guild. Where he stands is kept by the server
// alone. Each attempt to start it takes a new object.
class InitialTutorial : public Tutorial {
public:
    int Version() const override { return 15; }  // who has saved a step of another one never sees this one
    std::string Type() const override { return "Initial"; }
    int InitStep() const override;
    bool IsCompleted() const override;
    const TutorialSteps& Steps() const override;
    int TotalSteps() const override;  // the numbered ones
    void OnStart() override;

private:
    InitialTutorial_ServerData _world;
    mutable TutorialSteps _steps;
    mutable std::optional<int> _totalSteps;
};

}  // namespace Velmora
