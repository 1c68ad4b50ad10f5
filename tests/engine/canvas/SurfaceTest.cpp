#include "engine/canvas/Painter.h"
#include "engine/canvas/RasterCache.h"
#include "tests/support/engine/EngineTest.h"
#include "tests/support/engine/Pictures.h"

#include <random>

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr Vector2 Size{200, 160};

bool AreEqual(const Surface& a, const Surface& b) { return a.ToPixels() == b.ToPixels(); }

struct Drawing {
    Sprite Picture;
    Rect Box;
    Visual Look;
    float Border = 0;
};

class SurfaceTest : public EngineTest {
protected:
    std::vector<Stroke> Strokes(const std::vector<Drawing>& drawings, Painter::Quality quality) {
        Painter painter(_rasters, Size, 1, quality);
        painter.Clear({0, 0, 1});
        for (const Drawing& drawing : drawings)
            painter.Draw(drawing.Picture, drawing.Box, drawing.Look, {}, drawing.Border);
        _rasters.EndFrame();
        return painter.TakeStrokes();
    }
    static Drawing Square(Vector2 place, float side = 10) {
        Drawing square{nullptr, Rect{}.Grown({side / 2, side / 2}), {}};
        square.Look.ToScreen.Origin = place;
        square.Look.Clip = Rect{}.Grown(Size);
        return square;
    }

    RasterCache _rasters;
    Surface _surface{static_cast<int>(Size.X), static_cast<int>(Size.Y)};
};

TEST_F(SurfaceTest, OnlyWhatHasChangedAndIsSeenIsPaintedAnew) {
    const auto paint = [&](const std::vector<Drawing>& drawings) {
        return _surface.Paint(Strokes(drawings, Painter::Quality::Exact));
    };
    const Drawing left = Square({-80, 60}), right = Square({80, -60}), middle = Square({}, 40), hidden = Square({5, 5});
    const PixelBox all{0, 0, 200, 160}, atLeft{15, 15, 25, 25}, atRight{175, 135, 185, 145};
    EXPECT_THAT(paint({hidden, middle, left}), ElementsAre(all));
    EXPECT_THAT(paint({hidden, middle, left}), IsEmpty());
    EXPECT_THAT(paint({hidden, middle, right}), ElementsAre(atLeft, atRight));
    EXPECT_THAT(paint({left, hidden, middle, right}), ElementsAre(atLeft)) << "the others have only moved on";
    EXPECT_THAT(paint({left, middle, right}), IsEmpty()) << "it was behind the middle";
}

TEST_F(SurfaceTest, APictureIsSeenHoweverMuchItIsSqueezed) {
    const Pixel brown{200, 100, 50, 255};
    Pixels wide(1000, 40);
    std::ranges::fill(wide.Data, brown);
    Drawing squeezed = Square({90, 0}, 40);
    squeezed.Picture = MakeSprite(std::move(wide));
    squeezed.Look.ToScreen.XAxis.X = 0.1f;
    _surface.Paint(Strokes({squeezed}, Painter::Quality::Exact));
    EXPECT_EQ(_surface.ToPixels().At(190, 80), brown);
}

// Also meant for valgrind, which sees into the libraries: valgrind build/quick/engine_tests
// --gtest_filter='SurfaceTest.*'
TEST_F(SurfaceTest, AnyStrokesLeaveTheSamePixelsWhetherAllIsPaintedOrOnlyTheChanges) {
    std::mt19937 chance(7);
    const auto below = [&](int limit) { return static_cast<int>(chance() % limit); };
    const auto length = [&] {  // now and then none, and now and then a huge one
        constexpr float lengths[]{0, 0.3f, 1, 1e4f, 1e9f};
        return below(8) == 0 ? lengths[below(std::size(lengths))] : static_cast<float>(below(1200)) / 10;
    };
    const auto place = [&] { return Vector2{length(), length()} - Vector2{length(), length()}; };
    std::vector<Sprite> pictures{nullptr, LoadSprite("Sprites/Medal"), LoadSprite("Sprites/Flag")};
    for (const int side : {1, 2, 37, 150}) {
        Pixels pixels(side, side / 2 + 1);
        for (Pixel& pixel : pixels.Data) pixel = std::bit_cast<Pixel>(static_cast<std::uint32_t>(chance()));
        pictures.push_back(MakeSprite(std::move(pixels)));
    }
    pictures.push_back(MakeSprite({}));
    const auto draw = [&] {
        Drawing drawing{pictures[below(pictures.size())], {}, {}};
        drawing.Box = Rect{{}, {length(), length()}}.Moved(place());
        const float sides[]{1, -1, 0, 0.4f, 2.5f};
        Matrix& matrix = drawing.Look.ToScreen;
        matrix = {{sides[below(5)], 0}, {0, sides[below(5)]}, place()};
        if (below(2) == 0) matrix = matrix * Matrix{{0.8f, 0.6f}, {-0.6f, 0.8f}, {}};  // turned, and sheared with that
        drawing.Look.Clip = below(2) == 0 ? Rect{}.Grown(Size) : Rect{{}, {length(), length()}}.Moved(place());
        drawing.Look.Alpha = below(2) == 0 ? 1 : 0.6f;
        if (below(4) == 0) drawing.Look.Tint = {0.5f, 1, 0.2f, 1};
        drawing.Border = below(4) == 0 ? static_cast<float>(below(20)) : 0;
        return drawing;
    };

    std::vector<Drawing> drawings;
    for (int round = 0; round < 300; ++round) {
        if (drawings.size() > 25) drawings.erase(drawings.begin() + below(drawings.size()));
        drawings.insert(drawings.begin() + below(drawings.size() + 1), draw());
        drawings[below(drawings.size())].Look.ToScreen.Origin += Vector2{0.7f, 3};
        const auto strokes = Strokes(drawings, round % 2 == 0 ? Painter::Quality::Fast : Painter::Quality::Exact);
        _surface.Paint(strokes);
        Surface whole(_surface.Width(), _surface.Height());
        whole.Paint(strokes);
        ASSERT_TRUE(AreEqual(_surface, whole)) << round;
    }
}

}  // namespace
}  // namespace Engine
