#pragma once
#include "client/tutorial/InitialTutorial_ServerData.h"
#include "framework/ui/tutorial/Tutorial.h"

namespace Velmora {

// Leads a new player of the running product from their first login into a guild. Only the server keeps how far they
// are. Each attempt to start it takes a new object.
class InitialTutorial : public Tutorial {
public:
    int Version() const override { return 15; }  // whoever has saved a step of another version never sees this one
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
