#include "client/hero/portrait/MyHeroRenderer.h"

#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<MyHeroRenderer> registered{{"SetupEmotion", &MyHeroRenderer::SetupEmotion}};

void MyHeroRenderer::SetupEmotion(AvatarEmotion emotion) { _heroRenderer->SetupEmotion(emotion); }

void MyHeroRenderer::OnEnable() {
    Listen<Bridge::Player>(&MyHeroRenderer::Refresh);
    Refresh();
}

void MyHeroRenderer::Refresh() {
    const auto data = GameServices::Data();
    if (!data || !data->Player.Skin.Present()) return;
    const Bridge::Player& player = data->Player;
    // A figure that followed the player by itself would get off the mount that is being tried on.
    if (_heroRenderer)
        _heroRenderer->Setup(player.Skin.Value, player.ForcedMount.value_or(player.Mount),
                             player.ForcedMount ? 0 : player.Id.Value);
    if (_skarrowDataLoader) _skarrowDataLoader->Load(player.Skin.Value, player.Id.Value, RenderContext::GeneralView);
}

}  // namespace Velmora
