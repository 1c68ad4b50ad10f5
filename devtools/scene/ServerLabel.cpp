#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

namespace {

// Shows which server the client talks to.
class ServerLabel : public Component {
    void OnWake() override {
        Listen<ServerChangedEventData>(
            [this](const ServerChangedEventData& event) { _text->SetText(event.ServerType); });
    }
    void OnEnable() override {
        const auto localData = GameServices::TryGetService<LocalDataManager>();
        _text->SetText(localData ? localData->ServerType.Get() : "");
    }

    Ref<Label> _text = Field("_text");
};

const Registered<ServerLabel> registered;

}  // namespace
}  // namespace Velmora
