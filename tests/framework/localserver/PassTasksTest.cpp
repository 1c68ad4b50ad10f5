#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

struct PassTasksTest : WorldTest {
    Document Claim(int normal, int premium) {
        return Ask("logged/player/collectseasonpass", {{"no_normal", normal}, {"no_premium", premium}});
    }
    std::vector<Document> GiftsOf(std::int64_t layout) {
        std::vector<Document> gifts;
        for (const auto& gift : Me.Own["gifts"])
            if (At(gift.value(), "/layout") == layout) gifts.push_back(gift.value().as_object());
        return gifts;
    }
};

TEST_F(PassTasksTest, PointsLeadToTiersAndToAPlaceAndTheSeasonsEndSettlesBoth) {
    EXPECT_EQ(At(Roll("Energy", 100), "/player/spass/ptsrank"), 100);
    EXPECT_TRUE(Claim(4, 0).contains("ysmg"));
    EXPECT_FALSE(Claim(2, 0).contains("ysmg"));
    Wait(601);
    for (const auto& gift : Document(Me.Own["gifts"]))
        if (At(gift.value(), "/layout") == 2) Ask("logged/player/collectgift", {{"gift_id", gift.key()}});
    EXPECT_GE(At(Me.Wire, "/spass/pts"), 112) << "a battle's result brings points";

    const std::int64_t end = At(Ask("logged/player/console", {{"param", "buyoffer 950"}}), "/player/spass/ex");
    Add(DocumentAt(Me.Wire, "spass"), {{"pts", 100}, {"ptsrank", 900000}});
    const Document ranking = Ask("logged/player/getindividualseasonranking");
    EXPECT_EQ(ranking.at("players_season_ranking").as_array().size(), 50u);
    EXPECT_EQ(At(ranking, "/players_season_ranking/0"), Me.Id());
    EXPECT_EQ(At(ranking, "/pinfo/" + Key(Me.Id()) + "/spass/ptsrank"), 900000);

    Wait(end - Now - 1);
    EXPECT_THAT(GiftsOf(12), IsEmpty());
    Wait(1);
    EXPECT_THAT(GiftsOf(12), SizeIs(3)) << "the free reward of tier 3, the premium ones of 2 and 3";
    EXPECT_EQ(At(GiftsOf(8).at(0), "/rank"), 1);
    EXPECT_THAT(GiftsOf(10), SizeIs(1));
    EXPECT_EQ(Me.Wire.at("spass"), EmptyPass());
    EXPECT_EQ(At(Ask("logged/battle/getleaguestats"), "/season_rank_pos/" + Key(Me.Id()) + "/position"), 0);

    Me.Own["gifts"].clear();
    ASSERT_FALSE(Ask("logged/player/init").contains("ysmg"));
    Wait(At(Game.Saved["running_season"], "/s_end") - Now);
    EXPECT_THAT(GiftsOf(12), IsEmpty()) << "attack points alone lapse without a word";
}

}  // namespace
}  // namespace Server
