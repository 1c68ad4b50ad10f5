// Only templates name this class.
#include "client/hero/portrait/HeroImage.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {
namespace {

// The portrait of the player who is logged in.
class MyHeroImage : public HeroImage {
    void OnEnable() override {
        HeroImage::OnEnable();
        Listen<Bridge::Player>([this](const Bridge::Player& player) { Setup(player.Id.Value); });
        const auto data = GameServices::Data();
        Setup(data ? data->Player.Id.Value : 0);
    }
};

const Registered<MyHeroImage> registered;

}  // namespace
}  // namespace Velmora
