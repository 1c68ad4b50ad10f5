#include "engine/base/ParseColor.h"
#include "engine/canvas/Camera.h"
#include "engine/canvas/Image.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/effects/SpriteRenderer.h"
#include "engine/effects/SpriteResolver.h"
#include "engine/effects/SpriteSource.h"
#include "engine/scene/Time.h"
#include "tests/support/engine/EngineTest.h"
#include "tests/support/engine/Pictures.h"

namespace Engine {
namespace {

constexpr Pixel Black{0, 0, 0, 255}, Red{255, 0, 0, 255};

using EffectsTest = EngineTest;

TEST_F(EffectsTest, AGradientRunsThroughItsColoursAndStopsAtItsEnds) {
    const Gradient gradient{{{1, 0, 0}, {0, 1, 0}, {0, 0, 1, 0}}};
    const std::pair<float, Color> cases[] = {{-1, {1, 0, 0}},
                                             {0.25f, {0.5f, 0.5f, 0}},
                                             {0.75f, {0, 0.5f, 0.5f, 0.5f}},
                                             {1, {0, 0, 1, 0}},
                                             {7, {0, 0, 1, 0}}};
    for (const auto& [share, color] : cases) EXPECT_EQ(gradient.At(share), color) << share;
    EXPECT_EQ(Gradient{}.At(0.5f), Color{});
}

TEST_F(EffectsTest, ASpriteRendererNeedsNoRectangleButASprite) {
    SceneObject& object = Show(R"({ "scale": [10, 10], "SpriteRenderer": { "_sprite": "Sprites/Flag" } })");
    const Pixels picture = TakePicture("sprite-renderer");
    EXPECT_EQ(PixelAt(picture, {-15, 5}), Red);
    EXPECT_EQ(PixelAt(picture, {-25, 5}), Black);

    object.Get<SpriteRenderer>()->SetSprite(nullptr);
    EXPECT_EQ(PixelAt(TakePicture("sprite-renderer-empty"), {-15, 5}), Black);
}

TEST_F(EffectsTest, AColourIsReadFromAText) {
    const std::pair<const char*, std::optional<Color>> cases[] = {{"#ff0033", Color{1, 0, 0.2f}},
                                                                  {"#F03", Color{1, 0, 0.2f}},
                                                                  {"#00ff0033", Color{0, 1, 0, 0.2f}},
                                                                  {"#0f03", Color{0, 1, 0, 0.2f}},
                                                                  {"", {}},
                                                                  {"ff0033", {}},
                                                                  {"#ff003", {}},
                                                                  {"#ff003g", {}},
                                                                  {"#-f0033", {}}};
    for (const auto& [text, color] : cases) EXPECT_EQ(ParseColor(text), color) << text;
}

TEST_F(EffectsTest, APieceComesFromTheFirstLibraryThatHasItAndIsDrawnAtItsPlaceInTwoTones) {
    const auto piece = [](std::uint8_t grey) {
        return std::make_shared<const Picture>(Pixels(2, 2, {grey, grey, grey, 255}), Rect{{110, 20}, {150, 40}});
    };
    const Sprite open = piece(255), closed = piece(0), buttons = piece(9);
    const auto eyes = std::make_shared<SpriteLibrary>(), dummy = std::make_shared<SpriteLibrary>();
    eyes->Sprites = {{"Eyes.Open", open}, {"Eyes.Closed", closed}};
    dummy->Sprites = {{"Eyes", buttons}};
    SceneObject& figure = Show(R"({ "SpriteSource": {}, "children": [
        { "SpriteRenderer": { "_pivot": [100, 100] }, "SpriteResolver": { "_category": "Eyes", "_label": "Open" } },
        { "position": [-200, 0], "SpriteRenderer": {}, "SpriteResolver": { "_category": "Eyes", "_label": "Closed" } } ] })");
    const auto renderers = figure.GetAll<SpriteRenderer>();
    figure.Get<SpriteSource>()->SetLibrary(1, eyes);
    for (const auto& renderer : renderers) renderer->SetTones({{.Shadow = {0, 0, 1}, .Highlight = {1, 0, 0}}});
    const Pixels picture = TakePicture("pieces");
    EXPECT_EQ(PixelAt(picture, {12, 78}), Red);
    EXPECT_EQ(PixelAt(picture, {48, 62}), Red);
    EXPECT_EQ(PixelAt(picture, {8, 70}), Black);
    EXPECT_EQ(PixelAt(picture, {-218, 8}), (Pixel{0, 0, 255, 255}));

    figure.GetBelow<SpriteResolver>()->SetLabel("Closed");
    EXPECT_EQ(renderers[0]->ShownSprite(), renderers[1]->ShownSprite());
    figure.Get<SpriteSource>()->SetLibrary(0, dummy);
    EXPECT_EQ(renderers[0]->GetSprite(), buttons);
}

TEST_F(EffectsTest, ACameraTakesWhatIsBelowItOnAClearGroundWithoutDarkRims) {
    Show(R"({ "size": [900, 900], "Image": {} })");
    SceneObject& camera = Show(R"({ "position": [5000, 0],
        "Camera": { "_targetSize": [40, 20], "_size": 100, "_background": "#00000000" }, "children": [
          { "position": [-100, 50], "size": [100, 100], "Image": { "_color": "#ff000040" } },
          { "name": "Stripes", "position": [100, 0], "size": [100, 100], "Image": {} } ] })");
    Pixels stripes(80, 80, Black);
    for (int y = 0; y < 80; ++y)
        for (int x = 0; x < 80; x += 4) stripes.At(x, y) = Red;
    camera.Find("Stripes")->Get<Image>()->SetSprite(MakeSprite(stripes));

    const Pixels picture = camera.Get<Camera>()->TakePicture();
    ASSERT_EQ(picture.Width, 40);
    EXPECT_EQ(picture.At(10, 5), (Pixel{255, 0, 0, 64}));
    EXPECT_EQ(picture.At(10, 15).A, 0);
    EXPECT_NEAR(picture.At(30, 10).R, 64, 3) << "what is shown small is averaged";
}

TEST_F(EffectsTest, AParticleSystemTellsOnceThatItsLastParticleHasGone) {
    ParticleSystem& particles =
        *Show(R"({ "ParticleSystem": { "_rate": 1, "_lifetime": 0.5 } })").Get<ParticleSystem>();
    int told = 0;
    _owner.Listen(particles.OnStopped, [&] { ++told; });
    StepSeconds(2.2);
    EXPECT_EQ(told, 0) << "more were to come";
    particles.Stop();
    StepSeconds(1);
    EXPECT_EQ(told, 1);
}

TEST_F(EffectsTest, ParticlesComeAsABurstAndAtARateAndOutliveAStop) {
    SceneObject& object = Show(R"({ "ParticleSystem": { "_burst": 5, "_rate": 20, "_lifetime": 1, "_size": 40,
        "_startColor": "#ffff00", "_colorOverLifetime": ["#ff00ff", "#00000000"] } })");
    ParticleSystem& particles = *object.Get<ParticleSystem>();
    EXPECT_EQ(PixelAt(TakePicture("particles-new"), {}), Red);
    StepSeconds(0.5);
    EXPECT_NEAR(particles.ParticleCount(), 15, 1);

    particles.Stop();
    StepSeconds(0.25);
    EXPECT_NEAR(particles.ParticleCount(), 15, 1);
    StepSeconds(0.8);
    EXPECT_EQ(particles.ParticleCount(), 0);

    particles.Play();
    Time::SetScale(0);
    StepSeconds(1.5);
    EXPECT_EQ(particles.ParticleCount(), 5);
    object.SetActive(false);
    EXPECT_EQ(particles.ParticleCount(), 0);
}

TEST_F(EffectsTest, ATrailStaysBehindItsObjectAndFades) {
    SceneObject& object =
        Show(R"({ "TrailRenderer": { "_lifetime": 0.5, "_colorGradient": ["#ff0000", "#0000ff"] } })");
    for (int frame = 0; frame < 25; ++frame, object.Placement.Position += {8, 6}) Step();
    const Pixels picture = TakePicture("trail");
    EXPECT_GT(PixelAt(picture, {188, 141}).R, 200);
    EXPECT_GT(PixelAt(picture, {4, 3}).B, 190);
    EXPECT_EQ(PixelAt(picture, {100, 90}), Black);

    StepSeconds(0.6);
    EXPECT_EQ(PixelAt(TakePicture("trail-gone"), {188, 141}), Black);
}

}  // namespace
}  // namespace Engine
