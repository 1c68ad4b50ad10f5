// Pictures to look at: every item, every pose, every face.
#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/hero/figure/SkarrowRendererInstance.h"
#include "client/hero/portrait/HeroImage.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Window.h"
#include "tests/client/hero/FigureTest.h"

#include <set>

namespace Velmora {
namespace {

// Runs each test once per product. The parameter is ready before the constructor runs, so it can
// be handed to the base, and it also decides how many figures fit on a line.
class HeroPicturesTest : public FigureTest, public testing::WithParamInterface<std::string> {
protected:
    HeroPicturesTest() : FigureTest(GetParam()) {
        Show(R"({ "anchorMin": [0, 0], "anchorMax": [1, 1], "Image": { "_color": "#39456b" } })");
    }

    // The item of that number among those of its kind; beyond the last they come round again.
    std::uint64_t Item(SkinType type, std::size_t number) {
        // Gives 0 if the catalogue has nothing of the kind. With three items, number 4 gives the
        // second one, since 4 % 3 = 1.
        std::vector<std::uint64_t> ids;
        for (const Bridge::StaticSkin& item : Data().StaticSkins)
            if (item.Type.Value == type) ids.push_back(item.Id.Value);
        // Two lines of _perLine figures are what a row offers: 10 for velmora, 16 for the other
        // product.
        EXPECT_LE(ids.size(), 2u * _perLine) << "the picture has no room for all";
        return ids.empty() ? 0 : ids[number % ids.size()];
    }
    Bridge::PlayerSkin Look(std::size_t n, std::uint64_t gender) {
        using enum SkinType;
        return {Item(SkinColor, n), Item(Hair, n), Item(FaceAdd, n), Item(Eyes, n), Item(Armor, n),
                Item(Weapon, n),    gender};
    }

    const int _perLine = _product == "velmora" ? 5 : 8;  // a row takes two lines
};

TEST_P(HeroPicturesTest, EveryItemAndPose) {
    enum Pose { Stands, Runs, WindsUp, Strikes, IsHit };
    Window::Current().Resize(DesignSize * 2);
    std::vector<std::pair<SceneObject*, Pose>> heroes;
    const bool isRigged = _product == "velmora";
    // Rows 0 and 1 show the items on standing figures, one gender each. Rows 2 and 3 show poses in
    // battle, on alternating genders, and row 3 rides. The rigged product has 7 figures in those
    // two rows, in lines of 4 and 3; the other keeps 16.
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < (row < 2 || !isRigged ? 2 * _perLine : 7); ++column) {
            const bool isInBattle = row >= (isRigged ? 2 : 1), rides = row == 3;
            SceneObject& hero = Place(isInBattle ? "HeroInBattle" : "Hero", R"("scale": [0.21, 0.21])");
            const int perLine = row < 2 || !isRigged ? _perLine : 4;
            // With 5 to a line, columns 0 and 4 are at x -230 and 250; column 5 goes back to -230
            // and 140 lower, by the integer division.
            hero.Placement.Position = {600.0f / perLine * (column % perLine + 0.5f) - 290,
                                       448.0f - 140 * (2 * row + column / perLine) - 12 * rides};
            // Adding the row shifts the items, so that the two lower rows do not start with the
            // same look.
            const Bridge::PlayerSkin look = Look(column + (row < 2 ? 0 : row), row < 2 ? row : column % 2);
            const Bridge::PlayerMount mount = Riding(rides ? Item(SkinType::Mount, column) : 0);
            if (isRigged)
                hero.Get<HeroRenderer>()->Setup(look, mount, 0);
            else
                hero.Get<SkarrowDataLoader>()->Load(
                    look, 0, isInBattle ? RenderContext::BattleMiniature : RenderContext::GeneralView, mount, {});
            // In the lower rows the poses come round again: column 5 stands and column 6 runs.
            heroes.emplace_back(&hero, row < 2 ? Stands : static_cast<Pose>(column % 5));
        }
    ASSERT_TRUE(WaitUntil(
        [&] {
            return std::ranges::all_of(heroes,
                                       [&](const auto& one) {
                                           const SceneObject& hero = *one.first;
                                           return isRigged
                                                      ? hero.Get<HeroRenderer>()->ElementsLoadedSuccessfully()
                                                      : hero.Get<SkarrowDataLoader>()->AllElementsLoadedSuccessfully();
                                       }) &&
                   !Assets().IsLoading();
        },
        60));

    // Starts the pose on the figures that have it, then lets time pass for all of them.
    const auto play = [&](Pose pose, double secondsToTheNext) {
        for (const auto& [hero, own] : heroes) {
            if (own != pose) continue;
            const Ref<HeroRenderer> rigged = hero->Get<HeroRenderer>();
            const Ref<SkarrowRendererInstance> sprite = hero->GetBelow<SkarrowRendererInstance>();
            if (pose == Runs) {
                rigged->Run(true);
            } else if (pose == IsHit) {
                rigged->SetupEmotion(AvatarEmotion::Scared2);
                rigged->GetHit(true);
                sprite->GetHit(true, sprite->WeaponType());
            } else {
                rigged->SetupEmotion(AvatarEmotion::Angry);
                rigged->Attack(true);
                sprite->Attack(true);
            }
        }
        StepSeconds(secondsToTheNext);
    };
    // The order sets how far each move has come in the picture: strikes 0.3 + 0.1 + 0.13 = 0.53
    // seconds, wind-ups and runs 0.23, hits 0.13. WindsUp and Strikes are the same attack, seen at
    // two moments.
    play(Strikes, 0.3);
    play(WindsUp, 0);
    play(Runs, 0.1);
    play(IsHit, 0.13);
    TakePicture(_product + "-heroes");
}

TEST_P(HeroPicturesTest, EveryFace) {
    // The profiles come first because a portrait is set up with no more than a player's id and an
    // emotion.
    FillProfile(7001, Look(0, 0));
    FillProfile(7002, Look(1, 1), fmt::format(R"(, "horse": {{"id": {}, "ts": -1}})", Item(SkinType::Mount, 0)));
    std::vector<Ref<Image>> portraits;
    const auto add = [&](int face, float side, Vector2 position) {
        SceneObject& portrait = Place("HeroImage");
        portrait.Placement.Position = position;
        portrait.Placement.Size = {side, side};
        portrait.Get<HeroImage>()->Setup(face < 11 ? 7001 : 7002, static_cast<AvatarEmotion>(face % 11));
        portraits.push_back(portrait.Get<Image>());
    };
    // Faces 0 to 10 are the eleven emotions of 7001; face 11 is emotion 0 of 7002, who has a
    // mount. Each is placed at two sizes.
    for (int face = 0; face < 12; ++face) {
        add(face, 200, {208.0f * (face % 3 - 1), 456 - 208.0f * (face / 3)});
        add(face, 60, {80.0f * (face % 6) - 200, -360 - 80.0f * (face / 6)});
    }
    ASSERT_TRUE(
        WaitUntil([&] { return std::ranges::all_of(portraits, [](auto& one) { return one->IsEnabled(); }); }, 60));
    TakePicture(_product + "-faces");

    if (_product != "velmora") return;  // Kestrow's portraits have one face
    std::set<std::string> pictures;
    for (const Ref<Image>& portrait : portraits) {
        const Pixels pixels = portrait->GetSprite()->ToPixels();
        pictures.emplace(reinterpret_cast<const char*>(pixels.Data.data()), pixels.BytesPerRow() * pixels.Height);
    }
    // 24 portraits but 12 pictures: both sizes of a face must hold the same pixels, and no two
    // faces may look alike.
    EXPECT_EQ(pictures.size(), 12u);
}

INSTANTIATE_TEST_SUITE_P(Products, HeroPicturesTest, testing::Values("velmora", "kestrow"));

}  // namespace
}  // namespace Velmora
