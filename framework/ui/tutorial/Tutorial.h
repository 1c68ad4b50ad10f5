#pragma once
#include "engine/base/Namespaces.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Tessane {

class TutorialMarker;

// A step ends at once unless its OnStart makes the manager wait.
struct TutorialStep {
    virtual ~TutorialStep() = default;
    virtual bool ShouldActivateMarker(const TutorialMarker&) const { return ShowMarker; }

    std::string Tag;  // of the element that the player is to use; empty: none
    bool ShowMarker = false;
    float ShowMarkerDelay = 0;  // real seconds
    bool BlockInput = false;
    bool DarkensOthers = true;  // while its element is lifted; see also the tag's own

    // For the server: see TutorialProgress.
    std::string Name;
    std::optional<int> ReturnToStep;
    std::string SaveOnEndpoint;

    std::function<void()> OnStart, OnFinish;  // each may be empty, and may stop the tutorial
};

using TutorialSteps = std::vector<std::shared_ptr<const TutorialStep>>;

// A script for the TutorialManager.
class Tutorial {
public:
    virtual ~Tutorial() = default;

    virtual int Version() const = 0;
    virtual int InitStep() const = 0;  // the index to begin with
    virtual std::string Type() const = 0;
    virtual bool IsCompleted() const = 0;
    virtual const TutorialSteps& Steps() const = 0;
    virtual int TotalSteps() const { return static_cast<int>(Steps().size()); }
    virtual void OnStart() {}
    virtual void OnFinish() {}  // also when it is stopped before its end

    std::shared_ptr<const TutorialStep> GetStep(int index) const {  // none outside the list
        return index >= 0 && index < std::ssize(Steps()) ? Steps()[index] : nullptr;
    }
};

}  // namespace Tessane
