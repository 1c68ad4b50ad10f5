/*
 * Dresses figures and compares the sprites on their pieces with those of the wanted drawings,
 * along with sounds, log lines and animation clips. Setup only asks for a look and its files may
 * come later, so Dress waits until the figure has stopped loading. The log serves the checks for
 * sounds as well as those for problems, and it is emptied where a count must start afresh.
 */
#include "client/hero/figure/HeroRenderer.h"

#include "client/hero/figure/HeroOffScreenDisabler.h"
#include "client/hero/figure/HeroRendererInstance.h"
#include "client/hero/figure/RigSkinner.h"
#include "engine/motion/Animator.h"
#include "tests/client/hero/FigureTest.h"

namespace Velmora {
namespace {

using namespace testing;
using Skin = Bridge::PlayerSkin;

class HeroRendererTest : public FigureTest {
protected:
    void Dress(const Skin& skin, const Bridge::PlayerMount& mount = {}, std::int64_t playerId = 0) {
        _hero.Setup(skin, mount, playerId);
        ASSERT_TRUE(WaitUntil([&] { return !_hero.IsLoading(); }));
    }
    static SpriteRenderer& PieceOf(HeroRenderer& hero, const char* name) {
        return *hero.Object().Find(name)->Get<SpriteRenderer>();
    }
    static bool Wears(HeroRenderer& hero, const std::string& drawing) {
        const Sprite torso = PieceOf(hero, "TorsoPiece").GetSprite();
        // A missing torso must fail here; compared alone, two missing sprites would be equal.
        return torso && torso == LoadSprite(drawing + ".Torso");
    }
    bool Has(const char* part) { return static_cast<bool>(_hero.Object().Find(part)); }
    bool IsSeen() { return _hero.Instance()->Object().Get<MultiSwitch>()->State() == 1; }
    // Joins the sounds in the order of the log, so that an expected Cloth also proves that no
    // second one of the three was played.
    std::string TakeSounds() {
        std::string heard;
        for (const std::string& line : TakeLog())
            for (const std::string sound : {"Cloth", "Metal", "Colour"})
                if (line.ends_with("playing sound: " + sound)) heard += sound;
        return heard;
    }

    // Placed once the base has reached home with the sharp pieces, since members are initialised
    // after it.
    HeroRenderer& _hero = *Place("Hero").Get<HeroRenderer>();
};

TEST_F(HeroRendererTest, TheHeroWearsTheLookThatWasWantedLastWheneverItsFilesCome) {
    EXPECT_TRUE(_hero.IsLoading());
    Dress(Plain, {}, 7001);
    EXPECT_TRUE(_hero.ElementsLoadedSuccessfully());
    EXPECT_TRUE(Wears(_hero, "armor_ranger/armor_ranger"));
    EXPECT_EQ(TakeSounds(), "");

    // With loading paused, the knight cannot come and the hero is hidden; going back to Plain
    // shows him at once. When loading resumes, the knight's late files must not be put on.
    Assets().PauseLoading();
    _hero.Setup(With(&Skin::ArmorId, Knight), {}, 7001);
    StepFrames(10);
    EXPECT_FALSE(IsSeen());
    _hero.Setup(Plain, {}, 7001);
    EXPECT_TRUE(IsSeen());
    Assets().ResumeLoading();
    ASSERT_TRUE(WaitUntil([&] { return !Assets().IsLoading(); }));
    StepFrames(5);
    EXPECT_TRUE(Wears(_hero, "armor_ranger/armor_ranger"));

    // The look changes even while pushes keep coming, and while the hero is switched off.
    const Skin knight = With(&Skin::HairId, Helmet, With(&Skin::ArmorId, Knight));
    bool isDressed = false;
    FillProfile(7001, knight);
    _hero.AfterLoading(Late([&] { isDressed = true; }));
    _hero.Object().SetActive(false);
    StepSeconds(0.5);
    EXPECT_TRUE(_hero.IsLoading());
    _hero.Object().SetActive(true);
    // Asks for the same look again on each turn; a Setup that began afresh each time might never
    // finish.
    ASSERT_TRUE(WaitUntil([&] {
        _hero.Setup(knight, {}, 7001);
        return isDressed;
    }));
    EXPECT_TRUE(Wears(_hero, "armor_knight/armor_knight"));
    EXPECT_TRUE(Has("Cape"));
    EXPECT_FALSE(_hero.Object().Find("Ears")->IsActive());
    EXPECT_EQ(TakeSounds(), "") << "the first look after enabling";

    Dress(With(&Skin::WeaponId, 155), {}, 7001);
    EXPECT_FALSE(Has("Cape"));
    EXPECT_EQ(TakeSounds(), "Cloth") << "one for armour, hair and weapon";
    // Only the hair differs from the look before, hence another sound.
    Dress(With(&Skin::HairId, 276, With(&Skin::WeaponId, 155)), {}, 7001);
    EXPECT_EQ(TakeSounds(), "Colour");
    Dress(knight, {}, 7002);
    EXPECT_EQ(TakeSounds(), "") << "somebody else has taken the place";

    // The reference turns false with its object, which shows that the new gender got a new body
    // instead of new pieces on the old one.
    const auto male = _hero.Instance();
    Dress(With(&Skin::Gender, 1), {}, 7001);
    EXPECT_FALSE(male);
    EXPECT_EQ(PieceOf(_hero, "HeadSkin").GetSprite(), LoadSprite("ui_shared/body_female.Head"));
    _hero.Clear();
    FillProfile(7001, Plain);
    EXPECT_THAT(_hero.Object().Children(), IsEmpty()) << "an emptied place stays empty";
    // Without a look the hero counts as still loading.
    _hero.Setup(std::nullopt, {}, 7001);
    EXPECT_TRUE(_hero.IsLoading());
    EXPECT_FALSE(_hero.ElementsLoadedSuccessfully());
}

TEST_F(HeroRendererTest, AFileThatDoesNotComeGivesTheDefault) {
    Dress(Plain);
    Control("assets off");
    _hero.Setup(With(&Skin::ArmorId, Raider), {}, 0);
    ASSERT_TRUE(WaitUntil([this] {
        StepSeconds(1);  // over the pauses between the attempts
        return !_hero.IsLoading();
    }));
    EXPECT_TRUE(IsSeen() && Wears(_hero, "ui_shared/default_armor"));
    EXPECT_FALSE(_hero.ElementsLoadedSuccessfully());
    EXPECT_EQ(CountLines("cannot load sprite library cosmetic"), 1);

    Control("assets on");
    // Plain in between makes the second Setup a real change, and the failure before must not be
    // remembered.
    Dress(Plain);
    Dress(With(&Skin::ArmorId, Raider));
    EXPECT_TRUE(_hero.ElementsLoadedSuccessfully());
}

TEST_F(HeroRendererTest, WhatCannotBeHadIsTheDefaultAndIsLogged) {
    // 9001 and 9002 have an fm that gives no usable armour. 9003 has an ff but no fm, and Plain
    // has gender 0; that counts as wearing nothing there, not as a failure, so no line is
    // expected.
    AddToCatalogue(
        R"({"id": 9001, "t": 5, "fm": 99999}, {"id": 9002, "t": 5, "fm": 1101}, {"id": 9003, "t": 5, "ff": 3019},
                      {"id": 9004, "t": 2, "fm": 3002, "c1": "mauve"})");
    const std::pair<std::uint64_t, const char*> cases[] = {{9001, "cannot load skin asset id: (99999)"},
                                                           {9002, "cannot load sprite library cosmetic"},
                                                           {Helmet, "wrong item type"},
                                                           {9009, "(Armor): item 9009"},
                                                           {9003, ""},
                                                           {0, ""}};
    for (const auto& [armor, line] : cases) {
        // Starts each case from the ranger, so that default_armor can only come from the case
        // itself, and the log is then emptied for the count.
        Dress(Plain);
        TakeLog();
        Dress(With(&Skin::ArmorId, armor));
        EXPECT_TRUE(Wears(_hero, "ui_shared/default_armor")) << armor;
        EXPECT_EQ(_hero.ElementsLoadedSuccessfully(), !*line) << armor;
        if (*line) {
            EXPECT_EQ(CountLines(line), 1) << armor;
        }
    }
    const Color hair = PieceOf(_hero, "HairFront").GetColor();
    Dress(With(&Skin::HairId, 0));
    const Color defaultHair = PieceOf(_hero, "HairFront").GetColor();
    // mauve is not taken as a colour, so the hair gets the default; the first check below proves
    // that this differs from Plain's.
    Dress(With(&Skin::HairId, 9004));
    EXPECT_NE(hair, defaultHair);
    EXPECT_EQ(PieceOf(_hero, "HairFront").GetColor(), defaultHair);

    Fill(R"({"static_gamesettings": {"cosmetics_logging": true}})");
    Dress(With(&Skin::ArmorId, 9009));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("cannot load skin asset id")));
    AddToCatalogue(R"({"id": 9009, "t": 5, "fm": 3019})");
    Dress(With(&Skin::ArmorId, 9009));
    EXPECT_TRUE(Wears(_hero, "armor_knight/armor_knight")) << "the catalogue has learnt it";
}

TEST_F(HeroRendererTest, FaceAndMovementSurviveMountsAndBeingSwitchedOff) {
    _hero.SetupEmotion(AvatarEmotion::Crying);
    Dress(Plain);
    _hero.Run(true);
    const auto seat = [&] { return _hero.Object().Find("Seat")->Placement.Position.Y; };
    // Each change of mount must leave run and Crying playing. The zero is written as std::uint64_t
    // because the list needs a single type.
    for (const std::uint64_t mount : {Wolf, Stag, std::uint64_t{0}}) {
        Dress(Plain, Riding(mount));
        // Only for Stag is rendering really switched off and on again.
        _hero.EnableRendering(mount != Stag);
        _hero.EnableRendering(true);
        EXPECT_EQ(_hero.Animator()->CurrentClip(), "run");
        EXPECT_EQ(_hero.Animator()->CurrentClip("Face"), "Crying");
        EXPECT_EQ(seat() > 0, mount != 0);
    }
    _hero.Run(false);
    _hero.GetHit(true);
    EXPECT_EQ(_hero.Animator()->CurrentClip(), "hit");
    StepSeconds(1);
    EXPECT_EQ(_hero.Animator()->CurrentClip(), "Idle");
    _hero.Animator()->SetInteger("target", 0);
    _hero.Animator()->SetTrigger("hit");
    EXPECT_EQ(_hero.Animator()->CurrentClip(), "attack") << "in a duel, the one who has a target strikes";

    // The end is now, not earlier: a time equal to the current one already counts as over, so
    // there is nothing to load.
    _hero.Setup(Plain, {Wolf, GameServices::GetCurrentTimestamp()}, 0);
    EXPECT_FALSE(_hero.IsLoading()) << "a mount that has ended is none";
}

TEST_F(HeroRendererTest, WhereThereIsLittleRoomTheHeroIsSmallerDuringARide) {
    SceneObject& place = Place("CompactHero");
    HeroRenderer& hero = *place.Get<HeroRenderer>();
    const auto scale = [&] {
        EXPECT_TRUE(WaitUntil([&] { return !hero.IsLoading(); }));
        return hero.Instance()->Object().Placement.Scale.X;
    };
    hero.Setup(Plain, {Wolf, GameServices::GetCurrentTimestamp() + 5}, 0);
    EXPECT_LT(scale(), 1);
    // The ride ends after 5 seconds while the place is switched off, so the size must be put right
    // on return.
    place.SetActive(false);
    StepSeconds(6);
    place.SetActive(true);
    EXPECT_EQ(scale(), 1);
}

TEST_F(HeroRendererTest, ThePlayersFiguresShowTheMountThatIsTriedOnUntilItIsGone) {
    SceneObject& mine = Place("MyHero");
    for (const bool triesOn : {true, false}) {
        Data().Player.ForcedMount = triesOn ? std::optional(Riding(Wolf)) : std::nullopt;
        // ForcedMount is set in the data directly; the push makes the figures look at it, and the
        // frames give them time to begin loading before the wait.
        Fill(R"({"player": {"en": 1}})");
        StepFrames(3);
        ASSERT_TRUE(WaitUntil([&] { return !mine.Get<HeroRenderer>()->IsLoading(); }));
        EXPECT_EQ(static_cast<bool>(mine.Find("Mount")), triesOn);
    }
}

TEST_F(HeroRendererTest, ACrowdSharesItsPicturesComesOnOneByOneAndDoesNotBreatheInStep) {
    std::vector<HeroRenderer*> crowd;
    for (int i = 0; i < 3; ++i) {
        SceneObject& place = Place("HeroInBattle", R"("position": [2000, 0], "size": [300, 500],
            "HeroOffScreenDisabler": { "_heroRenderer": "Hero", "_activateGroup": "Crowd" })");
        crowd.push_back(place.Get<HeroRenderer>().Get());
        crowd.back()->Setup(Plain, {}, 0);
    }
    const auto countOn = [&] {
        return std::ranges::count_if(crowd, [](auto* hero) { return hero->Instance()->IsEnabled(); });
    };
    const auto moveTo = [&](float x) {
        for (HeroRenderer* hero : crowd) hero->Object().Placement.Position.X = x;
        Step();
    };
    StepFrames(5);
    EXPECT_EQ(countOn(), 0);
    // Each turn takes one step and brings on one more figure: 1, 2, 3. Once loaded, they leave and
    // return together.
    for (int on = 1; on <= 3; ++on) {
        moveTo(0);
        EXPECT_EQ(countOn(), on);
    }
    ASSERT_TRUE(WaitUntil([&] { return !crowd[2]->IsLoading(); }));
    for (const char* piece : {"TorsoPiece", "HeadSkin"})
        EXPECT_EQ(PieceOf(*crowd[0], piece).ShownSprite(), PieceOf(*crowd[2], piece).ShownSprite());
    moveTo(2000);
    EXPECT_EQ(countOn(), 0);
    moveTo(0);
    EXPECT_EQ(countOn(), 3) << "they are dressed";
    EXPECT_EQ(crowd[0]->Animator()->CurrentClip(), "BattleIdle");
    // Same clip, but at different points of it, so the two heads are turned differently at one
    // moment.
    EXPECT_NE(crowd[0]->Object().Find("Head")->Placement.Rotation, crowd[1]->Object().Find("Head")->Placement.Rotation);

    // ForceEnable holds this one on while it is off screen, until ClearForced; the other two go
    // off as usual.
    HeroOffScreenDisabler& first = *crowd[0]->Object().Get<HeroOffScreenDisabler>();
    first.ForceEnable();
    moveTo(2000);
    EXPECT_EQ(countOn(), 1);
    first.ClearForced();
    Step();
    EXPECT_EQ(countOn(), 0);
}

TEST_F(HeroRendererTest, DesignersLeafThroughItemsAndPutAPictureInAPiecesPlace) {
    SceneObject& rig = Show(R"({ "name": "Rig", "SpriteSource": {}, "RigSkinner": {},
        "SpriteRenderer": {}, "SpriteResolver": { "_category": "Head" },
        "RigSkinnerList": { "_skinner": "Rig", "_list": ["ui_shared/body_male", "ui_shared/body_female"] },
        "RigSpriteSwapper": { "_spriteLibrary": "Rig", "_targetResolver": "Rig", "_targetCategory": "Head" } })");
    const SpriteRenderer& head = *rig.Get<SpriteRenderer>();
    // From the first entry Previous goes round to the last, and Next comes back to the first.
    rig.Get<RigSkinnerList>()->Previous();
    EXPECT_EQ(head.GetSprite(), LoadSprite("ui_shared/body_female.Head"));
    rig.Get<RigSkinnerList>()->Next();
    EXPECT_EQ(head.GetSprite(), LoadSprite("ui_shared/body_male.Head"));
    rig.Get<RigSpriteSwapper>()->InjectCustom(MakeSprite(Pixels(3, 3)));
    EXPECT_EQ(head.GetSprite()->Size().X, 3);
    // The picture put in keeps the place of the piece it replaces, though its own size is 3 by 3.
    EXPECT_EQ(head.GetSprite()->Place(), LoadSprite("ui_shared/body_male.Head")->Place());
}

}  // namespace
}  // namespace Velmora
