#include "engine/content/Registered.h"
#include "engine/scene/Scene.h"
#include "framework/core/Services.h"
#include "framework/core/device/DeviceInfo.h"

namespace Velmora {

namespace {

// Our automation needs no server, so this one only says where to find it.
class UiAutomationServer : public Component {
    void OnWake() override { Services::Log().Info("UI automation: run the client without a window, see --frames"); }
};

// However many there are, they start one server in a run.
class UiTestInitializer : public Component {
    void OnWake() override {
        Scene& scene = Scene::Current();
        if (!DeviceInfo::IsProdBuild && !scene.FindFirst<UiAutomationServer>())
            scene.Root().AddChild("UiAutomationServer").Add<UiAutomationServer>();
    }
};

const Registered<UiTestInitializer> registered;

}  // namespace
}  // namespace Velmora
