#include "game/model/Root.h"
#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/game/DescribeItems.h"

#include <gmock/gmock.h>

namespace Velmora {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Group = Bridge::Gift::Group;

template <class List>
std::vector<std::int64_t> Ids(const List& awards) {
    std::vector<std::int64_t> ids;
    for (const auto& award : awards) ids.push_back(award->Id);
    return ids;
}

class GiftsTest : public FrameworkTest {
protected:
    void SendGifts(const std::string& gifts) { _root.Update(R"({"gifts": {)" + gifts + "}}"); }
    const Bridge::Gift& OnlyGift(const std::string& members) {
        _gifts.Clear();
        SendGifts(R"("1": {)" + members + "}");
        return *_gifts.Get(1);
    }

    Bridge::Root _root;
    Bridge::Gifts& _gifts = _root.Gifts;
};

TEST_F(GiftsTest, TheGroupDecidesOnListAndClaim) {
    enum Place { Inbox, Battles, Hidden };
    const struct {
        const char* Members;
        Group Expected;
        Place List;
        bool HasReward;
    } cases[] = {
        {"", Group::None, Inbox, false},
        {R"("layout": 1, "type": 11)", Group::Normal, Inbox, true},
        {R"("layout": 2)", Group::Battle, Battles, true},
        {R"("layout": 1, "type": 7)", Group::XpLost, Inbox, false},
        {R"("layout": 2, "type": 8)", Group::ShieldLost, Inbox, false},
        {R"("layout": 7, "type": "xpprotect")", Group::XpProtect, Inbox, false},
        {R"("layout": 6, "type2": 7)", Group::Facebook, Inbox, true},
        {R"("layout": 7)", Group::League, Hidden, false},
        {R"("layout": "ACLAIMEDSPASS")", Group::AClaimedSPass, Hidden, false},
        {R"("layout": 15)", Group::TournamentFinished, Hidden, false},
        {R"("layout": "BattleTournament")", Group::BattleTournament, Battles, true},
        {R"("layout": 17)", Group{17}, Inbox, false},
        {R"("layout": -1)", Group{-1}, Inbox, false},
        {R"("layout": "new")", Group::None, Inbox, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Members);
        const Bridge::Gift& gift = OnlyGift(c.Members);
        EXPECT_EQ(gift.GetGroup(), c.Expected);
        EXPECT_EQ(gift.HasRewardToClaim(), c.HasReward);
        EXPECT_EQ(gift.IsVisible(), c.List != Hidden);
        EXPECT_EQ(_gifts.GetAllHiddenGifts(c.Expected).size(), c.List == Hidden ? 1u : 0u);
        EXPECT_EQ(_gifts.GetBattleGifts().size(), c.List == Battles ? 1u : 0u);
        EXPECT_EQ(_gifts.GetGifts().size(), c.List == Inbox ? 1u : 0u);
    }
}

TEST_F(GiftsTest, ListsAreNewestFirstAndFollowEveryChange) {
    SendGifts(R"("1": {"ts": 20}, "2": {"ts": 10}, "3": {"ts": 20}, "0": {"ts": 30}, "-1": {"ts": 5},
                 "4": {"ts": 1, "layout": 2}, "5": {"ts": 2, "layout": 16},
                 "6": {"ts": 1, "layout": 7}, "7": {"ts": 2, "layout": 7}, "8": {"ts": 3, "layout": 8})");
    EXPECT_THAT(Ids(_gifts.GetGifts()), ElementsAre(3, 1, 2, -1));
    EXPECT_THAT(Ids(_gifts.GetBattleGifts()), ElementsAre(5, 4));
    EXPECT_THAT(Ids(_gifts.GetAllHiddenGifts(Group::League)), ElementsAre(7, 6));
    EXPECT_EQ(_gifts.GetFirstHiddenGift(Group::League), _gifts.Get(7));
    EXPECT_EQ(_gifts.GetNewestGift(), _gifts.Get(3));
    EXPECT_THAT(Ids(_gifts.GetNewGifts(10)), ElementsAre(3, 1));
    EXPECT_EQ(_gifts.GetUnseenGiftsCount(9), 3);

    SendGifts(R"("3": {"del": 1}, "2": {"ts": 40}, "4": {"del": 2})");
    EXPECT_THAT(Ids(_gifts.GetBattleGifts()), ElementsAre(5));
    EXPECT_THAT(Ids(_gifts.GetGifts()), ElementsAre(2, 1, -1));

    _gifts.Remove(7);
    EXPECT_EQ(_gifts.GetFirstHiddenGift(Group::League), _gifts.Get(6));

    _root.Clear();
    EXPECT_FALSE(_gifts.GetFirstHiddenGift(Group::League));
    EXPECT_THAT(_gifts.GetBattleGifts(), IsEmpty());
    EXPECT_FALSE(_gifts.GetNewestGift());
}

TEST_F(GiftsTest, ExpireTwoSecondsEarlyUnlessTheClientMadeThem) {
    SendGifts(R"("1": {"layout": 1, "expts": 100000}, "2": {"layout": 1, "expts": 100000}, "3": {"expts": 100000},
                 "4": {"layout": 2, "expts": 100000})");
    EXPECT_EQ(_gifts.GetAwardsToClaimCount(), 2);
    EXPECT_EQ(_gifts.GetAwardsExpireSoonCount(99998 - 86400), 0);
    EXPECT_EQ(_gifts.GetAwardsExpireSoonCount(99998 - 86399), 2);

    SendGifts(R"("2": {"expts": 200000}, "-1": {})");
    EXPECT_FALSE(_gifts.RemoveExpired(99997));
    EXPECT_EQ(_gifts.GetGifts().size(), 4u);
    EXPECT_TRUE(_gifts.RemoveExpired(99998));
    EXPECT_THAT(Ids(_gifts.GetGifts()), ElementsAre(2, -1));
    EXPECT_THAT(_gifts.GetBattleGifts(), IsEmpty());
}

TEST_F(GiftsTest, ALoopMayCollectWhatItWalksOver) {
    _root.Update(R"({"gifts": {"1": {}, "2": {}, "3": {"layout": 2}, "4": {"layout": 2}},
                     "player_messages": {"5": {}, "6": {}}})");
    std::vector<std::int64_t> collected;
    const auto collect = [&](const auto& list, auto& container) {
        for (const auto& award : list) {
            container.Remove(award->Id);
            container.PreloadCache();
            collected.push_back(award->Id);
        }
    };
    collect(_gifts.GetGifts(), _gifts);
    collect(_gifts.GetBattleGifts(), _gifts);
    collect(_root.PlayerMessages.GetMessages(), _root.PlayerMessages);
    EXPECT_THAT(collected, ElementsAre(2, 1, 4, 3, 6, 5));
}

TEST_F(GiftsTest, AnUpdateChangesWhatItCarriesAndKeepsTheClientsAction) {
    const Bridge::Gift& gift = OnlyGift(R"("cnt": 10, "battle_tournament_type": "t")");
    EXPECT_EQ(gift.BattleTournamentType(), TournamentBattleType::For3rd);
    _gifts.Get(1)->OnUse = [] {};

    SendGifts(R"("1": {"battle_tournament_type": "f"})");
    EXPECT_EQ(gift.BattleTournamentType(), TournamentBattleType::Final);
    EXPECT_EQ(gift.Amount.Value, 10);
    EXPECT_TRUE(gift.OnUse);
}

TEST_F(GiftsTest, BecomeItems) {
    const struct {
        const char* Members;
        std::string Items;
        bool HasAttackPoints = false;
    } cases[] = {
        {R"("type": 1, "cnt": 5, "type2": 2, "cnt2": 6, "type3": 3, "cnt3": 7)", "xp 5, energy 6, attack 7", true},
        {R"("type": 4, "cnt": 5, "type2": 6, "cnt2": 6, "type3": 5, "cnt3": 7)", "xp 5, attack 6, energy 7", true},
        {R"("type": "gems", "cnt": 5, "type3": 10, "cnt3": 0, "skin2": 8)", "skin 8 x1, gems 5, season 0"},
        {R"("skin1": 5, "skin1_amount": 0, "skin2": 6, "skin2_amount": 3)", "skin 5 x0, skin 6 x3"},
        {R"("type": 99, "cnt": 5, "type2": 11, "cnt2": 6, "type3": "new", "cnt3": 7)", "gems 6"},
        {R"("type": 11, "cnt": -5)", "gems 0"},
        {R"("type": 3, "cnt2": 5, "skin1": 0, "skin1_amount": 2)", "", true},
        {R"("type": 9, "cnt": 100)", ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Members);
        const Bridge::Gift& gift = OnlyGift(c.Members);
        TakeLog();
        EXPECT_EQ(DescribeItems(gift.GetRewardItems()), c.Items);
        EXPECT_EQ(TakeLog(), std::vector<std::string>(c.Items.empty() ? 1 : 0, "[GAME] missing reward"));
        EXPECT_EQ(gift.HasAttackPoints(), c.HasAttackPoints);
    }
}

TEST_F(GiftsTest, ABattleIsSeenFromTheOwnGuild) {
    const Bridge::Gift& gift = OnlyGift(R"("g1": 10, "g2": 20, "r1": 3, "r2": 7)");
    const auto seenBy = [&](std::optional<std::int64_t> guild) {
        return std::vector{gift.GetGuild1(guild), gift.GetScore1(guild), gift.GetGuild2(guild), gift.GetScore2(guild)};
    };
    EXPECT_THAT(seenBy(10), ElementsAre(10, 3, 20, 7));
    EXPECT_THAT(seenBy(20), ElementsAre(20, 7, 10, 3));
    EXPECT_EQ(seenBy(30), seenBy(10));
    EXPECT_EQ(seenBy(std::nullopt), seenBy(10));

    // A score of 0 may be left out.
    for (const auto& [firstScore, winner] : {std::pair{R"("r1": 7, )", 0}, {R"("r1": 8, )", 10}, {"", 20}}) {
        SendGifts(R"("1": {"g1": 10, "g2": 20, )" + std::string(firstScore) + R"("r2": 7})");
        for (const int guild : {10, 20, 30})
            EXPECT_EQ(gift.GetBattleResult(guild), guild == winner) << firstScore << guild;
    }
}

TEST_F(GiftsTest, DetailsKeepTheirPlacesAndOutliveTheGift) {
    const auto tags = [](const Bridge::GiftDetails::RewardList& rewards) {
        std::vector<std::string_view> tags;
        for (const auto& reward : rewards) tags.push_back(reward ? reward->TypeTag() : "-");
        return tags;
    };
    const Bridge::GiftDetails& details =
        OnlyGift(R"("details": {"Tank": {"xp": 0, "en": 4}, "WinBattle": {"xp": 0}})").Details;
    EXPECT_THAT(tags(details.GetAll()), ElementsAre("-", "T_SUMMARY_DETAILS_BATTLE_WIN", "-", "-", "T_CHARGER", "-"));

    SendGifts(R"("1": {"details": {"Division": {"spass": 2}}})");
    const auto rewards = details.GetAllOrDefaults();
    _gifts.Remove(1);
    ASSERT_THAT(tags(rewards), ElementsAre("T_DIVISION_REWARD", "T_SUMMARY_DETAILS_BATTLE_PARTICIPATION",
                                           "T_SUMMARY_DETAILS_BATTLE_WIN", "T_SUMMARY_DETAILS_OUTPOST_BEST",
                                           "T_SUMMARY_DETAILS_OUTPOST", "T_CHARGER", "T_CHAMPION"));
    for (std::size_t i = 0; i < rewards.size(); ++i) EXPECT_EQ(rewards[i]->HasAnyRewards(), i == 0 || i == 5) << i;
}

TEST_F(GiftsTest, ASelectionOutsideTheListIsNone) {
    _root.Update(R"({"giftselect": [{"t": 1, "v": 5, "pl": 43}, {"t": "Energy", "v": 6, "pl": 44}]})");
    EXPECT_EQ(_root.GiftSelect.GetSelection(1)->Type.Value, GiftType::Energy);
    EXPECT_FALSE(_root.GiftSelect.GetSelection(-1));
    EXPECT_FALSE(_root.GiftSelect.GetSelection(2));
}

TEST_F(GiftsTest, MessagesAreReadOldestFirstAndClaimedOnce) {
    Bridge::PlayerMessages& messages = _root.PlayerMessages;
    _root.Update(R"({"player_messages": {
        "1": {"ts": 20, "exp": 100, "rd": 0, "reward": {"gems": 5}},
        "2": {"ts": 10, "exp": 200, "tkn": 1, "reward": {"gems": 5}},
        "3": {"ts": 30, "exp": 200, "rd": 1, "reward": {}},
        "4": {"ts": 5, "exp": 200, "rd": 1},
        "0": {"reward": {"gems": 5}}, "-1": {}}})");
    EXPECT_THAT(Ids(messages.GetMessages()), ElementsAre(3, 1, 2, 4));
    EXPECT_EQ(messages.GetAwardsToClaimCount(), 1);
    EXPECT_EQ(messages.GetFirstUnreadMessage(), messages.Get(2));

    messages.Get(2)->Read.Set(1);
    EXPECT_EQ(messages.GetFirstUnreadMessage(), messages.Get(1));

    EXPECT_FALSE(messages.RemoveExpired(97));
    EXPECT_TRUE(messages.RemoveExpired(98));
    EXPECT_FALSE(messages.GetFirstUnreadMessage());

    _root.Clear();
    EXPECT_THAT(messages.GetMessages(), IsEmpty());
}

}  // namespace
}  // namespace Velmora
