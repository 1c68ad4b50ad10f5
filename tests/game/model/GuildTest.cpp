#include "game/model/Root.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <random>

namespace Velmora {
namespace {

using Ids = std::vector<std::int64_t>;

class GuildModelTest : public testing::Test {
protected:
    static Ids IdsOf(const auto& entries) {
        Ids ids;
        for (const auto& entry : entries) ids.push_back(entry->Id);
        return ids;
    }

    Bridge::Guild& SendGuild(const std::string& content) {
        _root.Update(R"({"guilds": {"10": {)" + content + "}}}");
        return *_root.Guilds.GetGuild(10);
    }
    Bridge::GuildMembers& SendMembers(const std::string& members) {
        return SendGuild(R"("members": {)" + members + "}").Members;
    }

    Bridge::Root _root;
};

TEST_F(GuildModelTest, MembersWithGapsAreListedTheSameInWhateverOrderTheyArrive) {
    // Made in the order expected. They are more than a sort handles by plain insertion.
    std::vector<std::string> members;
    Ids expected;
    for (int level = 7; level >= 0; --level)
        for (int time = 0; time <= 400; time += 100) {
            expected.push_back(std::ssize(expected) + 1);
            members.push_back('"' + std::to_string(expected.back()) + R"(": {"xp": 1)" +
                              (level ? R"(, "lvl": )" + std::to_string(level) : "") +
                              (time ? R"(, "lvlup_ts": )" + std::to_string(time) : "") + "}");
        }
    std::mt19937 random(1);
    for (int round = 0; round < 20; ++round) {
        std::ranges::shuffle(members, random);
        std::string all;
        for (const std::string& member : members) all += (all.empty() ? "" : ",") + member;
        _root.Clear();
        EXPECT_EQ(IdsOf(SendMembers(all).GetMembers()), expected) << all;
    }
}

TEST_F(GuildModelTest, EqualMembersKeepTheOrderOfArrival) {
    Ids arrived;
    for (int id = 40; id > 0; --id) {
        SendMembers('"' + std::to_string(id) + (id % 2 ? R"(": {})" : R"(": {"lvl": 0, "lvlup_ts": 0})"));
        arrived.push_back(id);
    }
    EXPECT_EQ(IdsOf(SendMembers(R"("20": {"xp": 5})").GetMembers()), arrived);
}

TEST_F(GuildModelTest, TheBestMemberIsARealOneWherePossible) {
    const auto& members = SendMembers("");
    EXPECT_FALSE(members.GetTheBestMember(false, 7));
    SendMembers(R"("7": {"lvl": 15})");
    EXPECT_FALSE(members.GetTheBestMember(true, 7));
    SendMembers(R"("-2": {"lvl": 18}, "-1": {"lvl": 20})");
    EXPECT_EQ(members.GetTheBestMember(true, 7)->Id, -1);
    SendMembers(R"("9": {"lvl": 3})");
    EXPECT_EQ(members.GetTheBestMember(true, 7)->Id, 9);
    EXPECT_EQ(members.GetTheBestMember(false, 7)->Id, 7);
}

TEST_F(GuildModelTest, RolesFollowTheUpdates) {
    const auto& members = SendMembers(R"("3": {"deputy": true}, "1": {"gm": true}, "2": {"deputy": 1, "lvl": 9})");
    EXPECT_EQ(members.GetGuildMaster()->Id, 1);
    EXPECT_EQ(IdsOf(members.GetDeputies()), (Ids{3, 2}));
    SendMembers(R"("1": {"gm": false}, "3": {"gm": true, "deputy": false})");
    EXPECT_EQ(members.GetGuildMaster()->Id, 3);
    EXPECT_EQ(IdsOf(members.GetDeputies()), Ids{2});
    SendMembers(R"("3": {"del": 1})");
    EXPECT_FALSE(members.GetGuildMaster());
}

TEST_F(GuildModelTest, FindsAMemberInTheFirstGuildThatListsThem) {
    _root.Update(R"({"guilds": {"30": {}, "20": {"members": {"0": {}, "5": {"name": "Ann"}}},
                                "10": {"members": {"5": {"name": "Old"}, "6": {"name": "Dummy"}}}}})");
    const auto& guilds = _root.Guilds;
    EXPECT_EQ(IdsOf(guilds.GetAll()), (Ids{30, 20, 10}));
    EXPECT_EQ(guilds.FindGuildMember(5)->Name(), "Ann");
    EXPECT_EQ(guilds.FindGuildMember(6)->Name(), "") << "nothing translates it here";
    EXPECT_EQ(guilds.FindGuildByGuildMember(6)->Id, 10);
    EXPECT_FALSE(guilds.FindGuildMember(7));
    EXPECT_FALSE(guilds.FindGuildMember(0));
}

TEST_F(GuildModelTest, DirtyMembersAreReplacedByTheirNextUpdateAlone) {
    const auto& members = SendMembers(R"("1": {}, "2": {})");
    _root.Guilds.MarkAllGuildMembersDirty();
    SendGuild(R"("p": 500)");
    EXPECT_EQ(IdsOf(members.Values()), (Ids{1, 2}));
    SendMembers(R"("2": {}, "3": {})");
    SendMembers(R"("4": {})");
    EXPECT_EQ(IdsOf(members.Values()), (Ids{2, 3, 4}));
}

TEST_F(GuildModelTest, AMemberStaysOnlineOverAnUpdateThatLagsBehind) {
    const auto member = SendMembers(R"("1": {"lts": 1000})").GetMember(1);
    for (const auto& [now, online] : {std::pair{940, false}, {941, true}, {1059, true}, {1060, false}})
        EXPECT_EQ(member->IsOnline(now, 60), online) << now;
    member->SetOnlineTimestamp(2000);
    SendMembers(R"("1": {"lts": 1500})");
    EXPECT_TRUE(member->IsOnline(2010, 60));
    SendMembers(R"("1": {"lts": 3000})");
    EXPECT_EQ(member->LastTimestamp(), 3000);
}

TEST_F(GuildModelTest, AGuildIsOpenUnlessItSaysOtherwise) {
    EXPECT_EQ(SendGuild("").GuildType(), GuildType::Open);
    EXPECT_EQ(SendGuild(R"("open": 0)").GuildType(), GuildType::Close);
    EXPECT_EQ(SendGuild(R"("p": 1)").GuildType(), GuildType::Close);
    EXPECT_EQ(SendGuild(R"("open": 1)").GuildType(), GuildType::Open);
}

TEST_F(GuildModelTest, ALaterBannerReplacesTheHeldOne) {
    const std::pair<std::string, std::string> cases[] = {{"[3, 1, 0, 2, 5, 4]", "3_1_0_2_5_4"},
                                                         {"[9, 8, 7, 6]", "9_8_7_6_0_0"},
                                                         {"[1, 2, 3, 4, 5, 6, 7]", "1_2_3_4_5_6"},
                                                         {"12", "0_0_0_0_0_0"}};
    for (const auto& [sent, key] : cases) EXPECT_EQ(SendGuild(R"("banner": )" + sent).Banner.Value.GenerateKey(), key);
}

TEST_F(GuildModelTest, EditingABannerTellsWhetherItChanged) {
    using enum GuildBannerLookElement;
    const Bridge::GuildBannerLook held = SendGuild(R"("banner": [1, 2, 3, 4, 5, 6])").Banner.Value;
    int position = 0;
    for (const auto element : {Icon, IconColor, Crown, Flag, FlagColor, Flag2Color}) {
        auto edited = held;
        EXPECT_FALSE(edited.ChangeElement(element, position + 1));
        EXPECT_TRUE(edited.ChangeElement(element, 50));
        EXPECT_EQ(edited.GetElementId(element), 50);
        EXPECT_EQ(edited.GetRawData()[position++], 50);
        EXPECT_FALSE(edited.IsSame(held));
    }
    for (const auto element : {None, GuildBannerLookElement{7}}) {
        auto edited = held;
        EXPECT_FALSE(edited.ChangeElement(element, 50));
        EXPECT_EQ(edited.GetElementId(element), 0);
        EXPECT_TRUE(edited.IsSame(held));
    }
}

TEST_F(GuildModelTest, ApplicationsComeNewestFirst) {
    _root.Update(R"({"guild_applications": {"1": {}, "4": {"ts": 10}, "3": {"ts": 20}, "2": {"ts": 10}}})");
    EXPECT_EQ(IdsOf(_root.GuildApplicationList.GetInChronologicalOrder()), (Ids{3, 4, 2, 1}));
}

TEST_F(GuildModelTest, ANewInvitationKeepsNothingOfTheFormer) {
    auto& invitation = _root.NewGuildInvitation;
    _root.Update(R"({"new_invitation": {"invitation_id": 1, "from_user": {"id": 7}, "to_guild": {"id": 10},
                                        "m": "Join us", "is_auto": 1}})");
    invitation.Seen = true;
    _root.Update(R"({"new_invitation": null})");
    EXPECT_TRUE(invitation.Seen);
    EXPECT_TRUE(invitation.IsAuto());

    _root.Update(R"({"new_invitation": {"invitation_id": 2, "to_guild": {"id": 20}}})");
    EXPECT_FALSE(invitation.Seen);
    EXPECT_EQ(ToJson(invitation), R"({"invitation_id":2,"to_guild":{"id":20}})");
}

TEST_F(GuildModelTest, AGuildThatWasLeftIsBlockedForSevenDays) {
    _root.Update(R"({"guilds_left": [{"id": 10, "ts": 1000}, {"id": 20}, {"id": 30, "ts": 9223372036854775807}]})");
    const struct {
        std::int64_t Guild, Now;
        bool Blocked;
    } cases[] = {{10, 605800, true},  {10, 605801, false}, {20, 604800, true},
                 {20, 604801, false}, {30, 1000, true},    {40, 1000, false}};
    for (const auto& c : cases)
        EXPECT_EQ(_root.GuildsLeft.GetBlockedInfo(c.Guild, c.Now) != nullptr, c.Blocked) << c.Guild << ", " << c.Now;
}

TEST_F(GuildModelTest, EvenAnEmptyResultEndsTheSearch) {
    _root.GuildSearchResult.Clear();
    _root.GuildSearchResult.ManualClear = true;
    SendGuild("");
    EXPECT_TRUE(_root.GuildSearchResult.ManualClear);
    _root.Update(R"({"guild_search_ids": []})");
    EXPECT_FALSE(_root.GuildSearchResult.ManualClear);
}

}  // namespace
}  // namespace Velmora
