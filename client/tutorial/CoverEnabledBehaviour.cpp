#include "engine/canvas/Graphic.h"
#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/runtime/GameEvents.h"

#include <algorithm>

namespace Velmora {

// A sheet over a screen or a bar, with which a tutorial darkens it or keeps taps from it. Once woken, it follows the
// events of its kinds also while its screen is hidden.
class CoverEnabledBehaviour : public Component {
    static constexpr double FadeSeconds = 1;

    void OnWake() override { Listen<CoverEnabledEventData>(&CoverEnabledBehaviour::OnEvent); }

    void OnEvent(const CoverEnabledEventData& cover) {
        if (cover.Type != CoverType::All && std::ranges::count(_types, cover.Type) == 0) return;
        _tweener.Stop();
        _switch->SetState(cover.Enabled);
        _image->SetCatchesPointer(cover.BlockRaycast);
        if (cover.Enabled)
            Run(_tweener, Fade(_image->GetColor(), cover.Color));
        else
            _image->SetColor(cover.Color);
    }

    Routine Fade(Color from, Color to) {
        const auto mix = [this, from, to](float way) { _image->SetColor(Lerp(from, to, way)); };
        co_await Tween(FadeSeconds, mix, {}, Clock::Real);
    }

    std::vector<CoverType> _types = Field("_types");
    Ref<MultiSwitch> _switch = Field("_switch");
    Ref<Graphic> _image = Field("_image");

    Latest _tweener;
};

static const Registered<CoverEnabledBehaviour> registered;

}  // namespace Velmora
