#include "client/hero/figure/BattleSkarrowAnimator.h"
#include "client/hero/figure/HitEffectBehaviour.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/hero/figure/SkarrowMount.h"
#include "client/hero/figure/SkarrowRendererInstance.h"
#include "engine/motion/Animator.h"
#include "tests/client/hero/FigureTest.h"

namespace Velmora {
namespace {

using enum SkarrowWeaponType;

class SkarrowTest : public FigureTest {
protected:
    static constexpr std::uint64_t Sheriff = 486, Punk = 19, Rooftops = 491;

    SkarrowTest() : FigureTest("kestrow") {}
    static Bridge::PlayerSkin Look(std::uint64_t character, std::uint64_t background = Rooftops) {
        return {.SkinColorId = character, .ArmorId = background};
    }
    void WaitFor(const SkarrowDataLoader& hero) {
        ASSERT_TRUE(WaitUntil([&] { return !hero.IsLoading(); }));
    }
};

TEST_F(SkarrowTest, OnlyTheLastLoadCountsAndEachOneEnds) {
    SkarrowDataLoader& hero = *Place("HeroWithBackdrop").Get<SkarrowDataLoader>();
    std::vector<SkarrowWeaponType> loaded;
    const auto load = [&](const SkarrowDataLoader::Look& look) {
        hero.Load(look, 7001, RenderContext::GeneralView,
                  Late([&](SkarrowRendererInstance& figure) { loaded.push_back(figure.WeaponType()); }));
    };
    load(Look(Sheriff));
    FillProfile(7001, Look(Sheriff));
    WaitFor(hero);
    EXPECT_TRUE(hero.AllElementsLoadedSuccessfully());
    EXPECT_TRUE(IsShown("Placed/Backdrop"));

    load(Look(Punk));
    load(Look(Sheriff));
    ASSERT_TRUE(WaitUntil([&] { return !hero.IsLoading() && !Assets().IsLoading(); }));
    EXPECT_THAT(std::exchange(loaded, {}), testing::ElementsAre(Shotgun, Shotgun));
    FillProfile(7001, Look(Punk));
    WaitFor(hero);
    EXPECT_EQ(hero.Instance()->Gender(), PlayerGender::Female);

    AddToCatalogue(R"({"id": 9001, "t": 5, "fm": 99999}, {"id": 9002, "t": 1, "fm": 1101})");
    for (const auto& look : {Look(Punk, 9001), Look(Punk, 0), Look(9002), Look(9009)}) {
        load(look);
        WaitFor(hero);
        EXPECT_FALSE(hero.AllElementsLoadedSuccessfully());
        EXPECT_EQ(IsShown("Placed/Backdrop"), look.ArmorId == Rooftops);
    }
    load(std::nullopt);
    EXPECT_THAT(loaded, testing::ElementsAre(Melee, Melee, Pistol, Pistol));
    EXPECT_FALSE(IsShown("Placed/Character"));
}

TEST_F(SkarrowTest, AMiniatureAttacksByItsWeaponAndStaysHitUntilTheLastEffectIsOver) {
    SceneObject& place = Place("HeroInBattle");
    SkarrowDataLoader& hero = *place.Get<SkarrowDataLoader>();
    SkarrowRendererInstance& figure = *hero.Instance();
    const auto clip = [&] { return figure.BattleSkarrowAnimator()->Animator()->CurrentClip(); };
    for (const auto& [character, attack] : {std::pair{Punk, "attack"}, {Sheriff, "shoot"}}) {
        hero.Load(Look(character), 7001);
        WaitFor(hero);
        figure.Attack(true);
        FillProfile(7001, Look(character));
        EXPECT_EQ(clip(), attack);
        EXPECT_TRUE(StepUntilShown("Flash/Attack", 1));
    }

    figure.GetHit(true, Pistol);
    StepSeconds(0.3);
    figure.GetHit(true);
    StepSeconds(0.4);
    EXPECT_EQ(clip(), "isAttacked");
    StepSeconds(0.4);
    EXPECT_EQ(clip(), "BattleIdle");
    EXPECT_THAT(place.GetAll<HitEffectBehaviour>(), testing::IsEmpty());

    figure.GetHit(true, SMG);
    place.SetActive(false);
    place.SetActive(true);
    EXPECT_THAT(place.GetAll<HitEffectBehaviour>(), testing::IsEmpty());
    figure.GetHit(true, SMG);
    StepSeconds(0.6);
    EXPECT_EQ(clip(), "BattleIdle");

    using Type = SkarrowMount::MountType;
    AddToCatalogue(R"({"id": 9001, "t": 7, "fm": 3343, "bon_att": 0.1, "bon_gift": 0.1})");
    const std::pair<Bridge::PlayerMount, Type> mounts[] = {
        {Riding(9001), Type::Attack}, {Riding(9009), Type::None}, {Riding(602), Type::Gift}, {{602, 5}, Type::None}};
    for (const auto& [mount, type] : mounts) {
        hero.Load(Look(Sheriff), 7001, RenderContext::BattleMiniature, mount, {});
        EXPECT_EQ(place.GetBelow<SkarrowMount>()->Type(), type);
        EXPECT_EQ(IsShown("MountDisc"), type != Type::None);
    }
}

TEST_F(SkarrowTest, TheMountsButtonKnowsWhetherThePlayerHasAny) {
    Data().SkinsInventory.Clear();
    const MultiSwitch& has = *Show(R"({ "name": "Mounts", "MultiSwitchGameObjectActive": {},
                                        "MountsPopupButton": { "_activeSwitch": "Mounts" } })")
                                  .Get<MultiSwitch>();
    EXPECT_EQ(has.State(), 0);
    Fill(R"({"player_skins": {"601": {"c": 1}}})");
    EXPECT_EQ(has.State(), 1);
}

}  // namespace
}  // namespace Velmora
