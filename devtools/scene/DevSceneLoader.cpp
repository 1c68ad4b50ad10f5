#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/content/Template.h"
#include "engine/scene/Scene.h"
#include "framework/core/routines/RoutineRunner.h"

namespace Velmora {

namespace {

Routine LoadBesideTheGame(std::string sceneName) {
    Services::Log().Info("loading scene: " + sceneName);
    co_await Template::LoadNextFrame(sceneName, [](Template scene) {
        if (!scene) return Services::Log().Error("cannot read the developer scene");
        Scene::Current().Load(scene);
    });
}

// Brings the developer's aids into every build but a production build.
class DevSceneLoader : public Component {
    void OnWake() override {
        if (!DeviceInfo::IsProdBuild) GameServices::CoroutineRunner()->Run(LoadBesideTheGame(_sceneName));
    }

    std::string _sceneName = Field("_sceneName");
};

const Registered<DevSceneLoader> registered;

}  // namespace
}  // namespace Velmora
