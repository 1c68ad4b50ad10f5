#include "engine/effects/SpriteRenderer.h"

#include "engine/canvas/Painter.h"
#include "engine/content/Registered.h"

namespace Engine {

static const Registered<SpriteRenderer> registered;

Rect SpriteRenderer::Box() const { return _sprite ? Rect{}.Grown(_sprite->Size() * 0.5f) : Rect{}; }

Rect SpriteRenderer::ScreenBounds(const Visual& visual) const { return visual.ToScreen.Bounds(Box()); }

void SpriteRenderer::Draw(Painter& painter, const Visual& visual) { painter.Draw(_sprite, Box(), visual, GetColor()); }

}  // namespace Engine
