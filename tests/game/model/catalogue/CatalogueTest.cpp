#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/game/DescribeItems.h"

namespace Velmora {

namespace {

using enum PlayerGender;

class CatalogueTest : public FrameworkTest {
protected:
    const Bridge::StaticSkin& SkinOf(const std::string& members) {
        _root.Update(R"({"static_skins": [{)" + members + "}]}");
        return _root.StaticSkins[0];
    }
    static std::string Names(const Bridge::StaticSkins::SkinList& skins) {
        std::string names;
        for (const auto& skin : skins) names += skin->Name.Value;
        return names;
    }

    DataProvider _provider{std::make_shared<Bridge::Root>()};
    Bridge::Root& _root = *_provider.Data;
};

TEST_F(CatalogueTest, SkinsAreFoundByIdQualityAndGroup) {
    _root.Update(R"({"static_skins": [
        {"id": 9, "n": "A", "q": 1, "t": "skincolor", "sg": 0},
        {"id": 2, "n": "B", "q": 1, "t": 5, "fm": 20, "sg": 7},
        {"id": 3, "n": "C", "q": 1, "t": 5, "ff": 30},
        {"id": 4, "n": "D", "q": 2, "t": 5, "fm": 40, "ff": 41, "sg": 7},
        {"id": 2, "n": "E", "q": 1, "t": 5, "fm": 50},
        {"id": 6, "n": "F", "q": 1, "t": 8}]})");
    const Bridge::StaticSkins& skins = _root.StaticSkins;
    skins.PreloadCache();
    EXPECT_EQ(skins.Get(2)->Name.Value, "E");
    EXPECT_FALSE(skins.Get(5));
    EXPECT_EQ(Names(skins.GetAllByQuality(1, Male)), "ABE");
    EXPECT_EQ(Names(skins.GetAllByQuality(1, Female)), "AC");
    EXPECT_EQ(Names(skins.GetAllByQuality(3, Male)), "");
    EXPECT_EQ(Names(skins.GetAllBySkinGroup(7)), "BD");
    EXPECT_EQ(Names(skins.GetAllBySkinGroup(0)), "");
}

TEST_F(CatalogueTest, ANewOrClearedCatalogueForgetsTheOldSkins) {
    SkinOf(R"("id": 1, "n": "A", "fm": 1, "sg": 7)");
    const auto kept = _root.StaticSkins.Get(1);
    SkinOf(R"("id": 2, "n": "B", "fm": 1, "sg": 7)");
    EXPECT_FALSE(_root.StaticSkins.Get(1));
    EXPECT_EQ(Names(_root.StaticSkins.GetAllBySkinGroup(7)), "B");

    _root.Clear();
    EXPECT_FALSE(_root.StaticSkins.Get(2));
    EXPECT_EQ(Names(_root.StaticSkins.GetAllByQuality(0, Male)), "");
    EXPECT_EQ(kept->Name.Value, "A");
}

TEST_F(CatalogueTest, AnIconFallsBackOnTheOtherGenders) {
    const struct {
        std::string Skin;
        std::uint64_t ForMale, ForFemale;
    } cases[] = {{R"("fm": 9, "ff": 9, "fi": 1, "ffi": 2)", 1, 2},
                 {R"("fm": 9, "ff": 9, "fi": 1)", 1, 1},
                 {R"("fm": 9, "fi": 1, "ffi": 2)", 1, 1},
                 {R"("fm": 9, "ffi": 2)", 0, 2},
                 {R"("ff": 9, "fi": 1, "ffi": 2)", 2, 2},
                 {R"("ff": 9, "fi": 1)", 1, 1},
                 {R"("fi": 1, "ffi": 2)", 2, 1}};
    for (const auto& c : cases) {
        const Bridge::StaticSkin& skin = SkinOf(c.Skin);
        EXPECT_EQ(skin.GetIconAsset(Male), c.ForMale) << c.Skin;
        EXPECT_EQ(skin.GetIconAsset(Female), c.ForFemale) << c.Skin;
    }
}

TEST_F(CatalogueTest, TheChestKeysIconChangesWithTheSeason) {
    const Bridge::StaticSkin& key = SkinOf(R"("t": "ChestKey", "fm": 9, "fi": 1)");
    _root.Update(R"({"static_seasons": [{"no": 4, "c_key": 40}, {"no": 5, "c_key": 50}], "season": {"no": 4}})");
    EXPECT_EQ(key.GetIconAsset(Male), 0u);
    EXPECT_EQ(Problems().size(), 1u);  // the provider is missing

    Core().AddService(&_provider);
    EXPECT_EQ(key.GetIconAsset(Male), 40u);
    _root.Update(R"({"season": {"no": 5}})");
    EXPECT_EQ(key.GetIconAsset(Female), 50u);
    _root.Update(R"({"season": {"no": 6}})");
    EXPECT_EQ(key.GetIconAsset(Male), 0u);
}

TEST_F(CatalogueTest, ASkinNamesItsQualityAndItsFirstBonus) {
    using enum Bridge::StaticSkin::BonusType;
    const struct {
        std::string Skin, Quality;
        Bridge::StaticSkin::BonusType Bonus;
    } cases[] = {{R"("q": 1, "bon_att": 0.1, "bon_gift": 1, "bon_xp": 1)", "Common", Attack},
                 {R"("q": 4, "bon_att": 0, "bon_gift": 1, "bon_xp": 1)", "Epic", Gift},
                 {R"("q": 5, "bon_gift": -1, "bon_xp": 1)", "", Xp},
                 {R"("q": 0)", "", None}};
    for (const auto& c : cases) {
        const Bridge::StaticSkin& skin = SkinOf(c.Skin);
        EXPECT_EQ(skin.GetFormattedQuality(), c.Quality) << c.Skin;
        EXPECT_EQ(skin.GetBonusType(), c.Bonus) << c.Skin;
    }
}

TEST_F(CatalogueTest, TheFirstChestOrGroupOfAnIdCounts) {
    _root.Update(R"({"static_chests": [{"id": 1, "lvl": 10, "is_ev": 2}, {"id": 1}, {"id": 2, "is_ev": 1}],
        "static_skingroups": [{"id": 7, "n": "A"}, {"id": 7, "n": "B"}]})");
    const auto chest = _root.StaticChests.GetChest(1);
    EXPECT_FALSE(chest->AreMetRequirements(9));
    EXPECT_TRUE(chest->AreMetRequirements(10));
    EXPECT_FALSE(chest->IsEventChest());
    EXPECT_TRUE(_root.StaticChests.GetChest(2)->IsEventChest());
    EXPECT_FALSE(_root.StaticChests.GetChest(3));
    EXPECT_EQ(_root.StaticSkinGroups.GetOrDefault(7)->Name.Value, "A");
    EXPECT_FALSE(_root.StaticSkinGroups.GetOrDefault(8));
}

constexpr std::string_view SeasonPass = R"({"player": {"xp0": 1000, "xp1": 2000}, "static_seasonpasses": [
    {"no": 1, "season_no": 4, "pts": 100, "is_special": 1, "normal": {"gems": 1000},
     "premium": {"gems": 5, "xp": 1, "skin": 8, "skins": [9, 0], "skins_amount": [7], "spass_pts": 3}},
    {"no": 1, "season_no": 5, "pts": 10, "premium": {"gems": 1000}},
    {"no": 2, "season_no": 4, "pts": 200, "premium": {"is_special": 1, "gems": 6, "xp_pct": 12.5, "skin": 9}},
    {"no": 3, "season_no": 4, "pts": 300, "premium": {"en": 30, "score": 40, "skins": [8, 8, 2]}},
    {"no": 4, "season_no": 4, "pts": 400, "normal": {"en": 1000}}]})";

TEST_F(CatalogueTest, TheFirstTierIsTheNextToReach) {
    _root.Update(SeasonPass);
    const Bridge::StaticSeasonPass& pass = _root.StaticSeasonPass;
    Bridge::PlayerSeasonPassData& data = _root.Player.SeasonPassData;
    EXPECT_EQ(pass.GetFirst(data, 4)->No.Value, 4);  // the points are not known
    for (const auto& [points, tier] : {std::pair{0, 1}, {100, 2}, {250, 3}, {400, 4}}) {
        data.Points.Set(points);
        EXPECT_EQ(pass.GetFirst(data, 4)->No.Value, tier) << points;
    }
    EXPECT_FALSE(pass.GetFirst(data, 6));
    EXPECT_FALSE(pass.Get(4)[0]->IsSpecial());
    EXPECT_TRUE(pass.Get(4)[1]->IsSpecial());
}

TEST_F(CatalogueTest, PremiumRewardsAddUpByKindAndSkinsByTheirMentions) {
    _root.Update(SeasonPass);
    const auto sum = [&](bool onlyReached) {
        return DescribeItems(_root.StaticSeasonPass.SumPremiumRewards(_root.Player, 4, onlyReached));
    };
    EXPECT_EQ(sum(false), "energy 30, xp 126, gems 11, attack 40, skin 9 x2, skin 8 x3, skin 2 x1");
    EXPECT_EQ(sum(true), "");
    _root.Player.SeasonPassData.Points.Set(200);
    EXPECT_EQ(sum(true), "xp 126, gems 11, skin 9 x2, skin 8 x1");
}

}  // namespace

}  // namespace Velmora
