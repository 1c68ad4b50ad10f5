#include "framework/ui/ILocalization.h"
#include "game/model/Root.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Velmora::Bridge {
namespace {

class PlayerTest : public testing::Test {
protected:
    void UpdatePlayer(const std::string& members) { _root.Update(R"({"player":{)" + members + "}}"); }

    Root _root;
    Player& _player = _root.Player;
};

TEST_F(PlayerTest, ADiffLastsUntilItsValueChangesAgain) {
    UpdatePlayer(R"("en":50,"xp":1000,"xp0":900,"gems":7,"sh":3,"lvl":4)");
    EXPECT_EQ(_player.EnergyDiff(), 50);

    UpdatePlayer(R"("en":47,"xp":1210,"xp0":1200,"gems":12,"sh":1,"lvl":5)");
    UpdatePlayer(R"("name":"Ada")");
    EXPECT_EQ(_player.EnergyDiff(), -3);
    EXPECT_EQ(_player.XpDiff(), 210);
    EXPECT_EQ(_player.GemsDiff(), 5);
    EXPECT_EQ(_player.ShieldsDiff(), -2);
    EXPECT_EQ(_player.LevelDiff(), 1);

    _player.Energy.Set(37);
    EXPECT_EQ(_player.EnergyDiff(), -10);
    _root.Clear();
    EXPECT_EQ(_player.EnergyDiff(), 0);
    UpdatePlayer(R"("en":20)");
    EXPECT_EQ(_player.EnergyDiff(), 20);
}

TEST_F(PlayerTest, TellsTheLinkedAccounts) {
    const struct {
        int Platform;
        bool Apple, Google, Facebook;
        std::string Text;
    } cases[] = {{0, false, false, false, "0"},
                 {5, true, false, true, "101"},
                 {6, false, true, true, "110"},
                 {1, true, false, false, "1"},
                 {-1, true, true, true, std::string(32, '1')}};
    for (const auto& c : cases) {
        UpdatePlayer(R"("platform":)" + std::to_string(c.Platform));
        EXPECT_EQ(_player.IsConnectedToAppleId(), c.Apple) << c.Platform;
        EXPECT_EQ(_player.IsConnectedToGooglePlay(), c.Google) << c.Platform;
        EXPECT_EQ(_player.IsConnectedToFacebook(), c.Facebook) << c.Platform;
        EXPECT_EQ(_player.PlatformString(), c.Text);
    }
}

TEST_F(PlayerTest, HasARoleOnlyInTheirOwnGuild) {
    _root.Update(R"({"guilds":{"10":{"members":{"1":{"gm":true},"2":{"deputy":true},"3":{},"4":{"deputy":true}}},
                               "20":{"members":{"3":{"gm":true,"deputy":true}}}, "30":{}}})");
    const struct {
        int Id, Guild;
        bool Master, Deputy;
    } cases[] = {{1, 10, true, false},  {4, 10, false, true},  {3, 10, false, false}, {5, 10, false, false},
                 {1, 30, false, false}, {2, 99, false, false}, {1, 0, false, false}};
    for (const auto& c : cases) {
        _player.Id.Set(c.Id);
        _player.GuildId.Set(c.Guild);
        EXPECT_EQ(_player.AmIGuildMaster(_root.Guilds), c.Master) << c.Id << " in " << c.Guild;
        EXPECT_EQ(_player.AmIDeputy(_root.Guilds), c.Deputy) << c.Id << " in " << c.Guild;
    }
}

TEST_F(PlayerTest, ALookIsReplacedWhole) {
    const PlayerSkin& look = _player.Skin.Value;
    UpdatePlayer(R"("skin":[11,12,13,14,15,16,2,99])");
    EXPECT_EQ(_player.Gender(), PlayerGender::Female);
    const std::pair<SkinType, std::uint64_t> worn[] = {
        {SkinType::SkinColor, 11}, {SkinType::Hair, 12},   {SkinType::FaceAdd, 13}, {SkinType::Eyes, 14},
        {SkinType::Armor, 15},     {SkinType::Weapon, 16}, {SkinType::Mount, 0},    {SkinType::None, 0}};
    for (const auto& [type, id] : worn) EXPECT_EQ(look.GetSkinId(type), id) << NameOf(type);

    PlayerSkin copy;
    copy.Load(look.GetRawData());
    EXPECT_EQ(copy, look);

    UpdatePlayer(R"("skin":[1,2,3,4,5])");
    copy.Load(std::vector<std::uint64_t>{1, 2, 3, 4, 5});
    EXPECT_EQ(look, (PlayerSkin{1, 2, 3, 4, 5, 0, 0}));
    EXPECT_EQ(copy, look);
    EXPECT_EQ(_player.Gender(), PlayerGender::Male);

    UpdatePlayer(R"("skin":"none")");
    EXPECT_EQ(look, PlayerSkin{});
}

TEST_F(PlayerTest, TheLookKeyNamesTheAdditionalItems) {
    const PlayerSkin look{18446744073709551615u, 43, 44, 45, 42, 46, 1};
    EXPECT_EQ(look.GenerateKey(nullptr), "18446744073709551615_43_44_45_42_46_1_0_0_0_0_0_0");

    _root.Update(R"({"static_skins":[{"id":43,"eskin":143},{"id":44},{"id":46,"eskin":146},{"id":1,"eskin":101}]})");
    EXPECT_EQ(look.GenerateKey(&_root.StaticSkins), "18446744073709551615_43_44_45_42_46_1_0_143_0_0_0_146");
}

TEST_F(PlayerTest, AMountEndsOnTheSecond) {
    EXPECT_FALSE(_player.Mount.IsActive(1700000000));
    UpdatePlayer(R"("horse":{"id":7})");
    EXPECT_FALSE(_player.Mount.IsActive(1700000000));

    UpdatePlayer(R"("horse":{"ts":1700000001})");
    EXPECT_TRUE(_player.Mount.IsActive(1700000000));
    EXPECT_FALSE(_player.Mount.IsActive(1700000001));

    UpdatePlayer(R"("horse":{"ts":-1})");
    EXPECT_TRUE(_player.Mount.IsActive(1700000001));
}

TEST_F(PlayerTest, APreviewedMountOutlivesUpdatesButNoRestart) {
    _player.ForcedMount = PlayerMount(9, PlayerMount::NeverExpires);
    UpdatePlayer(R"("horse":{"id":7,"ts":5})");
    ASSERT_TRUE(_player.ForcedMount);
    EXPECT_TRUE(_player.ForcedMount->Present());
    EXPECT_TRUE(_player.ForcedMount->IsActive(1700000000));
    EXPECT_EQ(_player.ForcedMount->Id.Value, 9u);

    _root.Clear();
    EXPECT_FALSE(_player.ForcedMount);
}

TEST_F(PlayerTest, SeasonPassTiersAreClaimedByTrack) {
    constexpr bool normal = false, premium = true;
    PlayerSeasonPassData& pass = _player.SeasonPassData;
    EXPECT_FALSE(pass.IsPremiumActive(1700000000));

    UpdatePlayer(R"("spass":{"tkn_n":11,"ex":1700000001})");
    EXPECT_TRUE(pass.IsPremiumActive(1700000000));
    EXPECT_FALSE(pass.IsPremiumActive(1700000001));
    EXPECT_TRUE(pass.IsTaken(2, normal));
    EXPECT_FALSE(pass.IsTaken(3, normal));
    EXPECT_FALSE(pass.IsTaken(2, premium));
    EXPECT_EQ(pass.GetMaxTakenNo(normal), 4);

    pass.SetAsTaken(0, premium);
    pass.SetAsTaken(-3, premium);
    EXPECT_EQ(pass.GetMaxTakenNo(premium), 0);
    pass.SetAsTaken(3, premium);
    EXPECT_EQ(pass.TakenPremium.Value, 4);

    pass.SetAsTaken(32, normal);  // the sign
    EXPECT_TRUE(pass.IsTaken(32, normal));
    EXPECT_EQ(pass.GetMaxTakenNo(normal), 32);

    pass.SetAsTaken(33, premium);  // beyond the mask
    EXPECT_EQ(pass.TakenPremium.Value, 5);
    EXPECT_TRUE(pass.IsTaken(33, premium));
    EXPECT_FALSE(pass.IsTaken(0, premium));
    EXPECT_FALSE(pass.IsTaken(std::numeric_limits<int>::min(), premium));
}

TEST_F(PlayerTest, TheInventoryCountsWhatTheCatalogueKnows) {
    const SkinsInventory& owned = _root.SkinsInventory;
    const auto idsFor = [&](PlayerGender gender) {
        std::vector<std::uint64_t> ids;
        for (const auto& skin : owned.GetAll(_root.StaticSkins, gender)) ids.push_back(skin->Id);
        return ids;
    };
    _root.Update(R"({"player_skins":{"5":{"c":1},"1":{"c":2},"2":{"c":3},"3":{"c":-4},"4":{"c":1},"9":{"c":50}}})");
    EXPECT_EQ(owned.Get(2)->Amount.Value, 3);
    EXPECT_EQ(owned.Get(6), nullptr);
    EXPECT_TRUE(idsFor(PlayerGender::Male).empty());

    _root.Update(R"({"static_skins":[{"id":1,"t":8},{"id":2,"t":"chestkey"},{"id":3,"t":8},{"id":4,"t":2,"ff":70},
                                     {"id":5,"t":1}]})");
    EXPECT_EQ(owned.GetAmount(_root.StaticSkins, SkinType::ChestKey), 5);
    EXPECT_EQ(owned.GetAmount(_root.StaticSkins, SkinType::None), 0);
    EXPECT_EQ(idsFor(PlayerGender::Male), (std::vector<std::uint64_t>{5}));
    EXPECT_EQ(idsFor(PlayerGender::Female), (std::vector<std::uint64_t>{5, 4}));
}

TEST(OtherPlayersTest, TheLastSeenTimeNeverGoesBack) {
    Root root;
    const auto send = [&](int seen) { root.Update(R"({"pinfo":{"7":{"lts":)" + std::to_string(seen) + "}}}"); };
    root.Update(R"({"pinfo":{"7":{}}})");
    const auto profile = root.PlayersInfo.GetPlayer(7);
    EXPECT_EQ(profile->Id, 7);
    EXPECT_EQ(profile->LastTimestamp(), 0);
    EXPECT_FALSE(profile->IsOnline(1700000000, 60));

    send(500);
    profile->SetOnlineTimestamp(900);
    send(700);
    EXPECT_EQ(profile->LastTimestamp(), 900);
    send(1000);
    send(800);
    profile->SetOnlineTimestamp(950);
    EXPECT_EQ(profile->LastTimestamp(), 1000);

    for (const auto& [now, online] : {std::pair{940, false}, {941, true}, {1059, true}, {1060, false}})
        EXPECT_EQ(profile->IsOnline(now, 60), online) << now;

    root.Clear();
    send(300);
    EXPECT_EQ(root.PlayersInfo.GetPlayer(7)->LastTimestamp(), 300);
}

TEST(OtherPlayersTest, EachListOfOnlinePlayersReplacesTheLast) {
    Root root;
    root.Update(R"({"onids":[1,2]})");
    root.Update(R"({"onids":[2,3]})");
    EXPECT_FALSE(root.OnlinePlayers.IsOnline(1));
    EXPECT_TRUE(root.OnlinePlayers.IsOnline(3));
}

TEST(OtherPlayersTest, TheHistoryIsGroupedBySeason) {
    Root root;
    const auto guildsBySeason = [&] {
        std::vector<std::vector<std::int64_t>> guilds;
        for (const auto& season : root.PlayersHistory.GetPlayerHistory(7)->GetHistoryBySeason()) {
            guilds.emplace_back();
            for (const auto& stats : season) guilds.back().push_back(stats->GuildId.Value);
        }
        return guilds;
    };
    root.Update(R"({"player_history":{"7":[{"g":40},{"g":30,"s":3},{"g":20,"s":5},{"g":10,"s":3}]}})");
    EXPECT_EQ(guildsBySeason(), (std::vector<std::vector<std::int64_t>>{{20}, {30, 10}, {40}}));

    root.Update(R"({"player_history":{"7":[{"g":50,"s":6,"v":[4,9,1,5,3,2,7]}]}})");
    EXPECT_EQ(guildsBySeason(), (std::vector<std::vector<std::int64_t>>{{50}}));

    const PlayerHistory& history = *root.PlayersHistory.GetPlayerHistory(7);
    const PlayerHistoryData& data = history[0].Data.Value;
    EXPECT_EQ(history.Id, 7);
    EXPECT_EQ(
        (std::array{data.WonLines, data.WonBattles, data.Bosses, data.Tanks, data.GoldRushWon, data.ChestRushWon}),
        (std::array{4, 9, 5, 3, 7, 0}));
    EXPECT_TRUE(data.GuildTrophyWon());
    EXPECT_FALSE(data.SeasonPassWon());
}

using PlayerNameTest = FrameworkTest;

TEST_F(PlayerNameTest, OnlyTheDummyIsTranslated) {
    struct Localization : Owner, ILocalization {
        std::optional<std::string> FindText(std::string_view tag) const override {
            return tag == "T_DUMMY" ? "Strohpuppe" : "something else";
        }
    } localization;
    Bridge::Root root;
    root.Update(R"({"pinfo":{"1":{"name":"Dummy"},"2":{"name":"dummy"}}})");
    EXPECT_EQ(root.PlayersInfo.GetPlayer(1)->Name(), "");

    Core().AddService<ILocalization>(&localization);
    EXPECT_EQ(root.PlayersInfo.GetPlayer(1)->Name(), "Strohpuppe");
    EXPECT_EQ(root.PlayersInfo.GetPlayer(2)->Name(), "dummy");
}

TEST(OtherPlayersTest, ADummyHasNoNameBeforeTheServicesStart) { EXPECT_EQ(ShownPlayerName("Dummy"), ""); }

}  // namespace
}  // namespace Velmora::Bridge
