#include "client/guild/banner/WavingImage.h"

#include "engine/canvas/Painter.h"
#include "engine/content/Registered.h"
#include "engine/scene/Time.h"

namespace Velmora {

namespace {

const Registered<WavingImage> registered;

constexpr int Strips = 16;
constexpr double SecondsPerWave = 2.4;
constexpr double Swing = 0.008;  // of the parent's height, either way

}  // namespace

void WavingImage::Draw(Painter& painter, const Visual& visual) {
    if (!Waves) return Image::Draw(painter, visual);

    const Rect cloth = Object().Parent()->WorldBounds();
    const auto edge = [&](int strip) { return Lerp(cloth.Min.X, cloth.Max.X, static_cast<float>(strip) / Strips); };
    for (int strip = 0; strip < Strips; ++strip) {
        const double turns = Time::Real() / SecondsPerWave - static_cast<double>(strip) / Strips;
        const double lift = std::sin(2 * std::numbers::pi * turns) * Swing * cloth.Size().Y;
        Visual piece = visual;
        // By whole pixels: a drawing whose size is rounded otherwise would be rasterised anew.
        piece.ToScreen.Origin.Y += static_cast<float>(std::round(lift * painter.Scale()) / painter.Scale());
        piece.Clip = visual.Clip.Overlap({{edge(strip), visual.Clip.Min.Y}, {edge(strip + 1), visual.Clip.Max.Y}});
        Image::Draw(painter, piece);
    }
}

}  // namespace Velmora
