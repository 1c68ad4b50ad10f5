#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/portrait/HeroAvatar.h"
#include "client/hero/portrait/HeroAvatarRenderer.h"
#include "engine/canvas/Image.h"
#include "engine/text/Label.h"
#include "framework/core/files/FileStorage.h"
#include "tests/client/hero/FigureTest.h"

namespace Velmora {
namespace {

using namespace testing;
using Skin = Bridge::PlayerSkin;

class HeroPortraitsTest : public FigureTest {
protected:
    using FigureTest::FigureTest;

    HeroImage& ShowPortrait(std::int64_t id, AvatarEmotion emotion = AvatarEmotion::Normal) {
        HeroImage& portrait = *Place("HeroImage").Get<HeroImage>();
        portrait.Setup(id, emotion);
        return portrait;
    }
    static Sprite FaceIn(const HeroImage& portrait) {
        const Image& image = *portrait.Object().Get<Image>();
        return image.IsEnabled() ? image.GetSprite() : nullptr;
    }
    Sprite WaitForFace(const HeroImage& portrait, const Sprite& otherThan = nullptr) {
        EXPECT_TRUE(WaitUntil([&] { return FaceIn(portrait) && FaceIn(portrait) != otherThan; }, 30));
        return FaceIn(portrait);
    }
    auto Made() { return CountLines("hero avatar: generating"); }
    static std::string FileOf(const Skin& skin, std::string_view more = "") {
        return fmt::format("avatars_v5/{}{}.png", skin.GenerateKey(nullptr), more);
    }
    auto Files() { return Core().FileStorage.GetAllFilesInDirectory("avatars_v5").value_or(FileStorage::Paths{}); }
    bool ComesToStore(std::size_t count) {
        return WaitUntil([&] { return Files().size() == count; });
    }
};

TEST_F(HeroPortraitsTest, FiftyRowsOfTenPlayersCostTenPortraitsAndNoneAfterANewStart) {
    const auto lookOf = [](int n) {
        return With(&Skin::SkinColorId, 17 + n % 2, With(&Skin::FaceAddId, std::array{97, 99, 302, 328, 337}[n / 2]));
    };
    const auto showList = [&] {
        std::vector<HeroImage*> rows;
        for (int n = 0; n < 10; ++n) FillProfile(7000 + n, lookOf(n));
        TakeLog();
        for (int row = 0; row < 50; ++row) rows.push_back(&ShowPortrait(7000 + row % 10));
        for (int row = 49; row >= 0; --row) EXPECT_EQ(WaitForFace(*rows[row]), WaitForFace(*rows[row % 10]));
        return FaceIn(*rows[3])->ToPixels();
    };
    const Pixels face = showList();
    EXPECT_EQ(Made(), 10);
    EXPECT_EQ(CountLines("playing sound"), 0) << "changing clothes for a portrait";
    EXPECT_EQ(face.Width, 256);
    EXPECT_EQ(face.At(0, 0).A, 0);
    EXPECT_EQ(face.At(128, 128).A, 255);
    ASSERT_TRUE(ComesToStore(10));
    StepFrames(2);
    EXPECT_FALSE(Root().Find("PortraitCamera")->Find("Figure")) << "nobody sits there any more";

    StartAgain();
    GoHomeAndGetSharp();
    EXPECT_EQ(showList(), face);
    EXPECT_EQ(Made(), 0);

    Core().FileStorage.SaveFile(FileOf(lookOf(3)), "no picture");
    StartAgain();
    GoHomeAndGetSharp();
    EXPECT_EQ(showList(), face);
    EXPECT_EQ(Made(), 1);
    ASSERT_TRUE(ComesToStore(10));
    EXPECT_TRUE(DecodePng(Core().FileStorage.LoadFile(FileOf(lookOf(3))).value_or("")));
    Core().GetService<HeroAvatarRenderer>()->ClearSavedRenders();
    EXPECT_TRUE(ComesToStore(0));
}

TEST_F(HeroPortraitsTest, ARowNeverShowsAStrangerAndAFileNeverAnotherLook) {
    const Skin knight = With(&Skin::HairId, Helmet), green = With(&Skin::SkinColorId, 354);
    FillProfile(7001, Plain);
    FillProfile(7002, knight);
    HeroAvatar& row = *Place("HeroAvatar").Get<HeroAvatar>();
    const HeroImage& portrait = *row.Object().GetBelow<HeroImage>();
    const SceneObject& silhouette = *portrait.Object().Find("Silhouette");
    row.Setup(7001, "Ann");
    EXPECT_TRUE(silhouette.IsActive());
    const Sprite plainFace = WaitForFace(portrait);
    EXPECT_EQ(TextOf("HeroName"), "Ann");

    row.Setup(7002, "Bo");
    EXPECT_FALSE(FaceIn(portrait));
    EXPECT_TRUE(silhouette.IsActive());
    row.Setup(0, "");
    EXPECT_FALSE(silhouette.IsActive());
    ASSERT_TRUE(ComesToStore(2));
    StepFrames(2);
    EXPECT_FALSE(FaceIn(portrait));

    // The look changes while the portrait of the former one is being made.
    FillProfile(7003, green);
    row.Setup(7003, "Cy");
    const HeroImage& second = ShowPortrait(7003);
    FillProfile(7003, Plain);
    EXPECT_EQ(WaitForFace(portrait), plainFace);
    EXPECT_EQ(WaitForFace(second), plainFace);
    ASSERT_TRUE(ComesToStore(3));
    const Pixel cheek = DecodePngPixels(*Core().FileStorage.LoadFile(FileOf(green)))->At(128, 150);
    EXPECT_GT(cheek.G, cheek.R);
}

TEST_F(HeroPortraitsTest, FaceAndMountBelongToTheKeyAndWhatLacksAPartIsNotStored) {
    FillProfile(7001, With(&Skin::WeaponId, 9009));
    FillProfile(7002, Plain, R"(, "horse": {"id": 601, "ts": -1})");
    FillProfile(7003, Plain, R"(, "horse": {"id": 602, "ts": 5})");
    WaitForFace(ShowPortrait(7001));
    FillProfile(7001, With(&Skin::WeaponId, 9009));
    WaitForFace(ShowPortrait(7002, AvatarEmotion::Happy));
    WaitForFace(ShowPortrait(7003));
    HeroImage& onFoot = *Place("HeroImage", R"("HeroImage": { "_showMount": false })").Get<HeroImage>();
    onFoot.Setup(7002, AvatarEmotion::Sad);
    WaitForFace(onFoot);
    ASSERT_TRUE(ComesToStore(3));
    EXPECT_THAT(Files(), UnorderedElementsAre(FileOf(Plain, "_eHappy_m601"), FileOf(Plain), FileOf(Plain, "_eSad")));
    EXPECT_EQ(Made(), 4);
}

TEST_F(HeroPortraitsTest, APortraitOfShippedPiecesIsNotStoredAndFiguresGetSharp) {
    HeroRenderer& hero = *Place("Hero").Get<HeroRenderer>();
    const AssetRef pieces = Cosmetics::SharedBundle();
    pieces->ChangeAssetToLoad(pieces->Info());  // makes it a stand-in again
    FillProfile(7001, Plain);
    hero.Setup(Plain, {}, 7001);
    WaitForFace(ShowPortrait(7001));
    const auto blurred = hero.Object().Find("Figure");
    pieces->UpdateResource(*pieces);
    EXPECT_FALSE(blurred);
    EXPECT_TRUE(WaitUntil([&] { return hero.ElementsLoadedSuccessfully(); }));
    EXPECT_THAT(Files(), IsEmpty());
    WaitForFace(ShowPortrait(7001));
    EXPECT_TRUE(ComesToStore(1));
}

class KestrowPortraitsTest : public HeroPortraitsTest {
protected:
    KestrowPortraitsTest() : HeroPortraitsTest("kestrow") {}
};

TEST_F(KestrowPortraitsTest, TheOwnPortraitAndNameFollowThePlayerAndAMissingBackgroundStopsNothing) {
    AddToCatalogue(R"({"id": 9001, "t": 5, "fm": 99999})");
    Fill(R"({"player": {"name": "Ann", "skin": [486, 0, 0, 0, 9001]}})");
    Step();
    const HeroImage& mine = *Place("MyHeroImage").Get<HeroImage>();
    const Label& name = *Show(R"({ "Label": {}, "MyHeroName": {} })").Get<Label>();
    const Sprite bare = WaitForFace(mine);
    EXPECT_EQ(name.Text(), "Ann");

    Fill(R"({"player": {"name": "Bo", "skin": [486, 0, 0, 0, 491]}})");
    EXPECT_EQ(WaitForFace(mine, bare)->ToPixels().At(0, 0).A, 255);
    EXPECT_EQ(name.Text(), "Bo");
    ASSERT_TRUE(ComesToStore(1));
    EXPECT_THAT(Files(), ElementsAre(FileOf({.SkinColorId = 486, .ArmorId = 491})));
}

}  // namespace
}  // namespace Velmora
