#include "client/guild/banner/WavingImage.h"

#include "engine/canvas/Painter.h"
#include "engine/content/Registered.h"
#include "engine/scene/Time.h"

namespace Velmora {

namespace {

const Registered<WavingImage> registered;

constexpr int Strips = 16;
constexpr double SecondsPerWave = 2.4, StepsPerSecond = 12;
constexpr double Swing = 0.008;  // of the parent's height, either way

}  // namespace

void WavingImage::Draw(Painter& painter, const Visual& visual) {
    if (!Waves) return Image::Draw(painter, visual);

    const Rect cloth = Object().Parent()->WorldBounds();
    // Between two steps nothing is painted anew; the cloth moves by less than half a pixel in each.
    const double seconds = std::floor(Time::Real() * StepsPerSecond) / StepsPerSecond;
    const auto pointAt = [&](int edge) {
        const double turns = seconds / SecondsPerWave - static_cast<double>(edge) / Strips;
        const double lift = std::sin(2 * std::numbers::pi * turns) * Swing * cloth.Size().Y;
        return Vector2{Lerp(cloth.Min.X, cloth.Max.X, static_cast<float>(edge) / Strips), static_cast<float>(lift)};
    };
    for (int strip = 0; strip < Strips; ++strip) {
        const Vector2 left = pointAt(strip), right = pointAt(strip + 1);
        const float slope = (right.Y - left.Y) / (right.X - left.X);  // each strip goes on where the last one has ended
        Visual piece = visual;
        piece.ToScreen = Matrix{{1, slope}, {0, 1}, {0, left.Y - slope * left.X}} * visual.ToScreen;
        piece.Clip = visual.Clip.Overlap({{left.X, visual.Clip.Min.Y}, {right.X, visual.Clip.Max.Y}});
        Image::Draw(painter, piece);
    }
}

}  // namespace Velmora
