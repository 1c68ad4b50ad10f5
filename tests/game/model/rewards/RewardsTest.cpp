/*
 * Feeds JSON documents to one Root and checks how their reward records turn into item configs, and
 * how the models around them behave: chests, level-ups, offers and friends rewards. Most results
 * are compared as the text of DescribeItems, which shows kinds, amounts, order and duplicates in
 * one go. An Update merges by key in some models and replaces whole lists or rewards in others, so
 * the order of Update, Clear and Claim within a test is part of what it checks. Where the log is
 * compared, taking it also empties it for the next comparison.
 */
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/game/DescribeItems.h"

namespace Velmora {

namespace {

using Lines = std::vector<std::string>;

class RewardsTest : public FrameworkTest {
protected:
    // Drops what the setup has logged, so that a test comparing the whole log sees just its own
    // lines.
    RewardsTest() { TakeLog(); }

    // Wraps the record in a list of one entry and returns a reference into the root. Index 0 is
    // right on repeated calls because a new list takes the place of the old one.
    const Bridge::Reward& RewardOf(const std::string& record) {
        _root.Update(R"({"static_dailyloginrewards": [{"reward": )" + record + "}]}");
        return _root.DailyLoginRewards[0].Reward;
    }

    Bridge::Root _root;
};

TEST_F(RewardsTest, AmountsOfOneKindAddUpToANewConfig) {
    GemItemConfig five(5), seven(7);
    // Flags of the operands must not reach the sum; a duplicate would show as a suffix in the
    // text.
    five.Duplicate = seven.IsTaken = true;
    EXPECT_EQ(DescribeItems({five.Add(&seven)}), "gems 12");
    EXPECT_EQ(five.Amount, 5u);

    // A config may be added to itself: 1.25 + 1.25 gives 2.5, and the operand stays as it was.
    const XpPercentItemConfig share(1.25f);
    EXPECT_EQ(DescribeItems({share.Add(&share)}), "xp 2.5%");
    EXPECT_EQ(TakeLog(), Lines{});
}

TEST_F(RewardsTest, SkinsAndDifferentKindsDoNotAddUp) {
    const GemItemConfig gems(5);
    const EnergyItemConfig energy(7);
    const SkinItemConfig skin(3, 1);
    EXPECT_FALSE(gems.Add(&energy));
    EXPECT_FALSE(gems.Add(nullptr));
    // Two equal lines, one for the energy and one for the null argument.
    EXPECT_EQ(Problems(), Lines(2, "Incompatible item configs added"));
    EXPECT_FALSE(skin.Add(&skin));
    EXPECT_EQ(Problems(), Lines{"Cannot add skin item configs"});
}

TEST_F(RewardsTest, ALazySkinAsksLateAndOnce) {
    std::uint64_t id = 1;
    const ItemConfigs items{std::make_shared<LazyEvaluatedSkinItemConfig>([&] { return id; }, 3)};
    // The callback reads id by reference. Changing it after construction shows that it runs at the
    // first description, and the change to 486 shows that its first answer is kept.
    id = 499;
    EXPECT_EQ(DescribeItems(items), "skin 499 x3");
    id = 486;
    EXPECT_EQ(DescribeItems(items), "skin 499 x3");
}

TEST_F(RewardsTest, RecordsBecomeItemConfigs) {
    // Items come out in a fixed order, whatever the order in the record. A skin with id 0 is
    // dropped along with its amount, so in the third case 5 still belongs to skin 3; an amount
    // that is absent, zero or negative counts as 1.
    const std::pair<std::string, std::string> cases[] = {
        {R"({"spass_pts": 1, "xp_pct": 2.5, "xp": 3, "en": 4, "gems": 5, "score": 6, "skins": [7], "skin": 8})",
         "skin 8 x1, skin 7 x1, attack 6, gems 5, energy 4, xp 3, xp 2.5%, season 1"},
        {R"({"skins": [3, 0, 4], "skins_amount": [0]})", "skin 3 x1, skin 4 x1"},
        {R"({"skins": [0, 3, 4], "skins_amount": [9, 5, -2, 9]})", "skin 3 x5, skin 4 x1"},
        {R"({"skin": 0, "gems": 0, "en": 0, "xp": 0, "score": 0, "spass_pts": 0, "xp_pct": 0})", ""},
        {R"({"xp_pct": -5, "gems": -5})", ""}};
    for (const auto& [record, items] : cases) {
        EXPECT_EQ(DescribeItems(RewardOf(record).Get()), items) << record;
        // The bool serves as a count: one line when the record yields no items, otherwise none.
        EXPECT_EQ(TakeLog(), Lines(items.empty(), "[GAME] missing reward")) << record;
    }
}

TEST_F(RewardsTest, AShareOfTheLevelIsWholeExperienceAndNeverNegative) {
    // The share is taken of xp1 - xp0 and cut to a whole number: 10% of 19 is 1.9 and gives 1.
    // Without xp0 the result is 0, and so it is for reversed bounds, even where two negatives
    // would multiply to 500. In the last case the span does not fit a signed 64-bit number.
    const struct {
        std::string Player, Percent;
        std::uint64_t Xp;
    } cases[] = {{R"("xp0": 1000, "xp1": 2000)", "12.5", 125},
                 {R"("xp0": 0, "xp1": 19)", "10", 1},
                 {R"("xp1": 2000)", "50", 0},
                 {R"("xp0": 2000, "xp1": 1000)", "50", 0},
                 {R"("xp0": 2000, "xp1": 1000)", "-50", 0},
                 {R"("xp0": 1000, "xp1": 2000)", "-50", 0},
                 {R"("xp0": -9000000000000000000, "xp1": 9000000000000000000)", "1e30", 0}};
    for (const auto& c : cases) {
        // Updates merge, so without this the case that lacks xp0 would inherit it from the case
        // before.
        _root.Clear();
        _root.Update(R"({"player": {)" + c.Player + "}}");
        const Bridge::Reward& reward = RewardOf(R"({"xp_pct": )" + c.Percent + "}");
        EXPECT_EQ(reward.GetExactXpFromXpPercent(_root.Player), c.Xp) << c.Player << ", " << c.Percent;
        EXPECT_EQ(XpFromPercent(reward.XpPercent.Value, _root.Player), c.Xp) << c.Player << ", " << c.Percent;
    }
}

TEST_F(RewardsTest, AChestIsGivenOutOnceForEachOpening) {
    _root.Update(R"({"chest_result": [{"skin": 3, "en": 50, "dupen": 50}, {"gems": 2}, {"skin": 4, "dupen": 7}]})");
    EXPECT_EQ(DescribeItems(_root.ChestResult.Claim()),
              "skin 3 x1 (duplicate), energy 50 (duplicate), gems 2, skin 4 x1 (duplicate)");
    // An update without a chest must not bring back the claimed one, yet the duplicate energy, 50
    // + 7, can still be read.
    _root.Update(R"({"player": {"id": 42}})");
    EXPECT_EQ(DescribeItems(_root.ChestResult.Claim()), "");
    EXPECT_EQ(_root.ChestResult.GetEnergyFromDuplicates(), 57u);

    _root.Update(R"({"chest_result": [{"skin": 3, "dupen": 0}]})");
    EXPECT_EQ(DescribeItems(_root.ChestResult.Claim()), "skin 3 x1");
}

TEST_F(RewardsTest, LevelUpRewardsOutliveAClearDuringATutorial) {
    struct Tutorial : Owner, ITutorialState {
        std::optional<TutorialProgress> Progress() const override { return {}; }
        bool IsAnyTutorialActive() const override { return Active; }
        bool Active = true;
    } tutorial;
    Core().AddService<ITutorialState>(&tutorial);
    const Bridge::LevelUpRewards& rewards = _root.LevelUpRewards;
    // The first two attack numbers become Previous and Current. The "move" beside the rewards is
    // what sets WasBattleMove.
    _root.Update(R"({"levelup_rewards": {"en": 20, "attack": [3, 5, 9]}, "move": {}})");

    _root.Clear();
    EXPECT_EQ(rewards.Attack.Value.Previous, 3);
    EXPECT_EQ(rewards.Attack.Value.Current, 5);
    EXPECT_TRUE(rewards.WasBattleMove);

    // The same Clear wipes the rewards once no tutorial is active.
    tutorial.Active = false;
    _root.Clear();
    EXPECT_FALSE(rewards.Present());
    EXPECT_EQ(rewards.Energy.Value, 0);
    EXPECT_FALSE(rewards.WasBattleMove);
}

TEST_F(RewardsTest, AnOfferEndsWithItsTimeOrItsLimit) {
    // At time 100 an offer ending at 100 is over and one ending at 101 is not; 0 and -1 mean no
    // end or no limit. The two answers are independent: an offer out of time may still be below
    // its limit.
    const struct {
        std::string Record;
        bool Active, CanBeBought;
    } cases[] = {{R"("exp": 0, "lim": 0, "cnt": 9)", true, true},
                 {R"("exp": -1, "lim": -1, "cnt": 9)", true, true},
                 {R"("exp": 101, "lim": 3, "cnt": 3)", true, false},
                 {R"("exp": 100, "lim": 3, "cnt": 2)", false, true}};
    for (const auto& c : cases) {
        _root.Update(R"({"offers": {"7": {)" + c.Record + "}}}");
        EXPECT_EQ(_root.Offers.Find(7)->IsActive(100), c.Active) << c.Record;
        EXPECT_EQ(_root.Offers.Find(7)->CanBeBought(), c.CanBeBought) << c.Record;
    }
}

TEST_F(RewardsTest, AnUpdateChangesAnOffersPopupAndReplacesItsReward) {
    _root.Update(R"({"offers": {"7": {"prm": 1, "hr_fl": 1, "rw": {"en": 100, "gems": 5}}}})");
    const auto offer = _root.Offers.Find(7);
    EXPECT_EQ(offer->Id, 7);
    EXPECT_TRUE(offer->ShowPromoPopup());

    // The offer held since the first update changes in place. A plain field left out, hr_fl, keeps
    // its value, while the reward is replaced whole, so its energy falls from 100 to 0.
    _root.Update(R"({"offers": {"7": {"prm": 0, "rw": {"gems": 6}}}})");
    EXPECT_FALSE(offer->ShowPromoPopup());
    EXPECT_TRUE(offer->HideRewardsOnFlashPopup());
    EXPECT_EQ(offer->Reward.Energy.Value, 0);
    EXPECT_EQ(offer->Reward.Gems.Value, 6);
}

TEST_F(RewardsTest, TheNextFriendsRewardIsTheLowestThatIsNotTaken) {
    // Bit no - 1 of the mask stands for a taken reward. With 0b101 the numbers 1 and 3 are gone,
    // and of the two entries numbered 2 the first wins. With 0b111 number 4 is passed over, since
    // it is the one for connecting, and 64 follows on the top bit.
    const auto next = [&](std::uint64_t taken) {
        const auto entry = _root.FacebookFriendsRewards.GetNextReward(taken);
        return entry ? entry->No.Value : 0;
    };
    _root.Update(R"({"static_facebookfriendsreward": [{"No": 10, "no": 3}, {"No": 11, "no": 4, "for_fb_conn": 1},
        {"No": 12, "no": 2, "for_fb_conn": 0}, {"No": 13, "no": 2}, {"No": 14, "no": 1}, {"No": 15, "no": 64}]})");
    EXPECT_EQ(next(0), 14);
    EXPECT_EQ(next(0b101), 12);
    EXPECT_EQ(next(0b111), 15);
    EXPECT_EQ(next(0b111 | 1ull << 63), 0);

    // These numbers have no bit in a 64-bit mask, so they do not count as taken even when all bits
    // are set.
    for (const int withoutBit : {0, -1, 65}) {
        _root.Update(R"({"static_facebookfriendsreward": [{"No": 1, "no": )" + std::to_string(withoutBit) + "}]}");
        EXPECT_EQ(next(~0ull), 1) << withoutBit;
    }
}

TEST_F(RewardsTest, TheRewardForLinkingEndsWithItsTwoSkinsAndOutlivesItsList) {
    _root.Update(R"({"static_facebookfriendsreward": [{"no": 1, "reward": {"gems": 1}},
        {"for_fb_conn": 1, "reward": {"skin2": 9, "skin1": 8, "en": 30}}]})");
    // The result is kept across Clear, which empties the list it came from.
    const auto reward = _root.FacebookFriendsRewards.GetRewardForFacebookConnect();
    _root.Clear();
    EXPECT_FALSE(_root.FacebookFriendsRewards.GetRewardForFacebookConnect());
    ASSERT_TRUE(reward);
    EXPECT_EQ(DescribeItems(reward->Get()), "energy 30, skin 8 x1, skin 9 x1");
}

}  // namespace

}  // namespace Velmora
