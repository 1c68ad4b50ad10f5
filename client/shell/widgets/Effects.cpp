/*
 * Drives four small visual widgets that share no state with one another. The dots and the touch
 * sparks work frame by frame, each keeping what it needs from the last update. The parallax layers
 * are placed on enabling and again at each scroll event, from the position that the scrolled
 * object has then. The cutout works while it is drawn, by drawing its base image once for each
 * side of the hole.
 */
#include "client/shell/widgets/Effects.h"

#include "client/battle/home/ParallaxObject.h"
#include "engine/canvas/Display.h"
#include "engine/content/Registered.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/input/Input.h"
#include "engine/scene/Time.h"
#include "engine/text/Label.h"

namespace Velmora {

static const Registered<DotDotDot> registeredDots;
static const Registered<TouchEffect> registeredTouch;
static const Registered<ParallaxBehaviour> registeredParallax{
    {"OnScrollValueChanged", &ParallaxBehaviour::OnScrollValueChanged}};
static const Registered<CutoutImage> registeredCutout;

void DotDotDot::OnUpdate() {
    _counter += static_cast<float>(Time::RealDelta());
    if (_counter < _delaySec) return;
    _counter = 0;
    ShowNext();
}

void DotDotDot::ShowNext() {
    _dots = _dots % 3 + 1;
    _text->SetText(std::string(_dots, '.'));
}

void TouchEffect::OnUpdate() {
    const Input& input = Input::Current();
    // A quick tap is over within its frame.
    const bool isPrimary = input.IsHeld(PointerButton::Primary) || input.PrimaryWentDown();
    const bool isTouch = isPrimary || input.IsHeld(PointerButton::Secondary);
    // Just the change from no touch to touch restarts the sparks; holding on, or adding the second
    // button to the first, does not.
    if (isTouch && !_wasTouch) {
        // The secondary button alone puts the sparks at the zero position, not at the pointer.
        Object().SetWorldPosition(isPrimary ? input.PointerPosition() : Vector2{});
        _particle->Clear();
        _particle->Stop();
        _particle->Play();
    }
    _wasTouch = isTouch;
}

void ParallaxBehaviour::MoveLayers() {
    float depth = 0;
    // The depth falls before each product, so layers get -1, -2, -3 in list order. With the root
    // at Y 100 and multipliers of 0.5, they go to -50, -100 and -150.
    for (const auto& layer : _objects)
        layer->RectTransform().Placement.Position.Y = _root->Placement.Position.Y * --depth * layer->Multiplier();
}

void CutoutImage::Draw(Painter& painter, const Visual& visual) {
    const Rect all = visual.Clip, hole = Object().Parent()->WorldBounds();
    // The first two strips span the full width and the last two just the height of the hole, so
    // the corners are not drawn twice.
    const Rect around[] = {{all.Min, {all.Max.X, hole.Min.Y}},
                           {{all.Min.X, hole.Max.Y}, all.Max},
                           {{all.Min.X, hole.Min.Y}, {hole.Min.X, hole.Max.Y}},
                           {{hole.Max.X, hole.Min.Y}, {all.Max.X, hole.Max.Y}}};
    Visual piece = visual;
    for (const Rect& side : around) {
        // Keeps a strip within the given clip when the hole reaches past its edge.
        piece.Clip = side.Overlap(all);
        TessaneImage::Draw(painter, piece);
    }
}

}  // namespace Velmora
