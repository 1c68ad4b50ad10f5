// Only templates name this class.
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "game/model/Root.h"

namespace Velmora {
namespace {

// The name of the player who is logged in.
class MyHeroName : public Component {
    void OnEnable() override {
        Listen<Bridge::Player>(&MyHeroName::Refresh);
        Refresh();
    }
    void Refresh() {
        const auto data = GameServices::Data();
        _heroName->SetText(data ? data->Player.Name.Value : "");
    }

    Ref<Label> _heroName = Field("_heroName", SameObject);
};

const Registered<MyHeroName> registered;

}  // namespace
}  // namespace Velmora
