#include "engine/effects/ParticleSystem.h"
#include "engine/effects/SpriteRenderer.h"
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
