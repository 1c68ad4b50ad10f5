#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

class BugReporterScreen;

enum class ScreenshotType { Portrait, Landscape };

// Sets up the form, and tells it what it needs to know of the game.
class BugReporterInitializer : public Component {
public:
    std::map<std::string, std::string> GetBugData() const;
    std::string ServerUrl() const;
    ScreenshotType GetScreenshotType() const { return ScreenshotType::Portrait; }

private:
    void OnWake() override;

    Ref<BugReporterScreen> _screen = Field("_screen");
};

}  // namespace Velmora
