// The switches of the value shape that only templates name.
#include "engine/content/Registered.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/effects/SpriteRenderer.h"
#include "engine/effects/TrailRenderer.h"
#include "engine/motion/Animator.h"
#include "framework/ui/switches/BasicMultiSwitch.h"

namespace Tessane {
namespace {

// Paints several graphics alike: the colour is looked up once and then given to each graphic in
// the list. With no graphics listed, the state is still stored and nothing else happens.
class MultiSwitchColorMultipleGraphics : public BasicMultiSwitch {
    void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override {
        if (const Color* color = Changed(_colors, oldValue, newValue))
            for (const auto& graphic : _graphics) graphic->SetColor(*color);
    }
    std::vector<Ref<Graphic>> _graphics = Field("_graphics");
    std::vector<Color> _colors = Field("_colors");
};
const Registered<MultiSwitchColorMultipleGraphics> colorMultipleGraphics;

// Does for a sprite renderer what MultiSwitchSprite does for an image.
class MultiSwitchSpriteRenderedSprite : public BasicMultiSwitch {
    void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override {
        if (const Sprite* sprite = Changed(_sprites, oldValue, newValue)) _spriteRenderer->SetSprite(*sprite);
    }
    Ref<SpriteRenderer> _spriteRenderer = Field("_spriteRenderer", SameObject);
    std::vector<Sprite> _sprites = Field("_sprites");
};
const Registered<MultiSwitchSpriteRenderedSprite> spriteRenderedSprite;

// Uses the same "_spriteRenderer" field name as the switch above but keeps a state of its own. An
// element that carries both needs both set for sprite and colour to change together.
class MultiSwitchSpriteRendererColor : public BasicMultiSwitch {
    void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override {
        if (const Color* color = Changed(_colors, oldValue, newValue)) _spriteRenderer->SetColor(*color);
    }
    Ref<SpriteRenderer> _spriteRenderer = Field("_spriteRenderer", SameObject);
    std::vector<Color> _colors = Field("_colors");
};
const Registered<MultiSwitchSpriteRendererColor> spriteRendererColor;

// Has no list of values, since the state itself says whether the renderers are on.
class MultiSwitchSpriteRenderersEnabled : public BasicMultiSwitch {
    void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override {
        // Changed, which catches a repeated state for the other switches, needs a list, so the
        // check is made here by hand.
        if (oldValue == newValue) return;
        // Any state above 0 counts as on: 1 and 7 both enable the renderers, while 0 and NoState
        // both disable them.
        for (const auto& renderer : _spriteRenderers) renderer->SetEnabled(newValue > 0);
    }
    std::vector<Ref<SpriteRenderer>> _spriteRenderers = Field("_spriteRenderers");
};
const Registered<MultiSwitchSpriteRenderersEnabled> spriteRenderersEnabled;

// Applies a repeated state too: the animator may have forgotten it.
class MultiSwitchAnimatorInt : public BasicMultiSwitch {
    // The state goes to the animator as it is, with no check of its range, so setting NoState
    // sends -1.
    void SetStateInternal(int, int newValue, MultiSwitchAnimationMode) override {
        // Without a parameter name there is nothing to set, and the switch merely keeps its state.
        if (!_stateName.empty()) _animator->SetInteger(_stateName, newValue);
    }
    std::string _stateName = Field("_stateName");
    Ref<Animator> _animator = Field("_animator", SameObject);
};
const Registered<MultiSwitchAnimatorInt> animatorInt;

class MultiSwitchParticleStartColor : public BasicMultiSwitch {
    void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override {
        // StartColor holds a Gradient, so the single colour is wrapped in one with a single entry.
        if (const Color* color = Changed(_colors, oldValue, newValue)) _particleSystem->StartColor = Gradient{{*color}};
    }
    Ref<ParticleSystem> _particleSystem = Field("_particleSystem", SameObject);
    std::vector<Color> _colors = Field("_colors");
};
const Registered<MultiSwitchParticleStartColor> particleStartColor;

// The pair of colours that belongs to one state. Templates name them "_color1" and "_color2",
// unlike the members.
struct ColorMinMax {
    Color Color1 = Field("_color1");
    Color Color2 = Field("_color2");
};

// Writes the same StartColor as MultiSwitchParticleStartColor, but with two entries, Color1 before
// Color2. If both switches drive one particle system, the later change replaces the earlier one
// entirely.
class MultiSwitchParticleStartColorRandomBetweenTwoColors : public BasicMultiSwitch {
    void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override {
        if (const ColorMinMax* colors = Changed(_colors, oldValue, newValue))
            _particleSystem->StartColor = Gradient{{colors->Color1, colors->Color2}};
    }
    Ref<ParticleSystem> _particleSystem = Field("_particleSystem", SameObject);
    std::vector<ColorMinMax> _colors = Field("_colors");
};
const Registered<MultiSwitchParticleStartColorRandomBetweenTwoColors> particleStartColorRandomBetweenTwoColors;

// Each state has a whole gradient, which replaces the previous one. It goes to ColorOverLifetime,
// so it leaves the StartColor of the two switches above untouched.
class MultiSwitchParticleColorOverLifeTime : public BasicMultiSwitch {
    void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override {
        if (const Gradient* gradient = Changed(_gradients, oldValue, newValue))
            _particleSystem->ColorOverLifetime = *gradient;
    }
    Ref<ParticleSystem> _particleSystem = Field("_particleSystem", SameObject);
    std::vector<Gradient> _gradients = Field("_gradients");
};
const Registered<MultiSwitchParticleColorOverLifeTime> particleColorOverLifeTime;

// The field is named "_colors" but its entries are gradients, so even a plain colour has to be
// given as a gradient. A state past the end of the list keeps the trail's last gradient.
class MultiSwitchTrailColor : public BasicMultiSwitch {
    void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override {
        if (const Gradient* gradient = Changed(_colors, oldValue, newValue)) _trailRenderer->ColorGradient = *gradient;
    }
    Ref<TrailRenderer> _trailRenderer = Field("_trailRenderer", SameObject);
    std::vector<Gradient> _colors = Field("_colors");
};
const Registered<MultiSwitchTrailColor> trailColor;

}  // namespace
}  // namespace Tessane
