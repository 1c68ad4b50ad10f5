#pragma once
#include "engine/base/Namespaces.h"

#include <optional>
#include <string>

namespace Tessane {

// The running step, as the server is told of it.
struct TutorialProgress {
    int Version = 0;
    int StepNo = 0, TotalSteps = 0;
    std::string StepName{};
    std::optional<int> ReturnToStep{};  // where the tutorial goes on after a new start
    std::string SaveOnEndpoint{};       // the one message that tells of the step, "battle/tutorial"; empty: every one
};

// What the layers below the tutorial may know of it. The tutorial's manager registers itself under this type.
class ITutorialState {
public:
    virtual ~ITutorialState() = default;

    virtual bool IsAnyTutorialActive() const = 0;                  // from a tutorial's start until it is stopped
    virtual std::optional<TutorialProgress> Progress() const = 0;  // none unless a step is current
};

bool IsAnyTutorialActive();  // false without the service or the framework, and nothing is logged

}  // namespace Tessane
