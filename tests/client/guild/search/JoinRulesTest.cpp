/*
 * Pins down in which order CheckJoin tests a move to another guild and which checks a join, an
 * application and an invitation share. One JSON text supplies the guilds for both tests: the first
 * runs a table of moves through the three ways, the second filters a found list down to guilds
 * with room.
 */
#include "client/guild/search/JoinRules.h"

#include "game/model/Root.h"

#include <gmock/gmock.h>

namespace Velmora {
namespace {

constexpr const char* Guilds = R"({"setup": {"guildmembers": 30}, "player": {"id": 7, "lvl": 9}, "guilds": {
    "1": {"m": 29, "reqlvl": 9}, "2": {"m": 30}, "3": {"m": 30, "reqlvl": 10}, "4": {},
    "5": {"m": 1, "members": {"7": {"gm": true}}}, "6": {"m": 2, "members": {"7": {"gm": true}}}}})";

TEST(JoinRulesTest, TheFirstCheckThatFailsGivesTheReason) {
    constexpr std::int64_t Open = 1, Full = 2, HighAndFull = 3, OnlyNamed = 4, LedAlone = 5, LedWithMate = 6,
                           Unknown = 9;
    const std::string level = "I_LEVEL_REQ_NOT_MET", full = "SERVER-GUILD-FULL",
                      master = "SERVER-CANNOT-REMOVE-GUILD-MASTER";
    const std::string own = "player already in this guild", null = "guild is null";
    // The level comes before the room: guild 3 fails both and reports the level. Room comes before
    // mastership, as the last row shows. An application skips both of these, and a limit of 0
    // turns the room check off.
    const struct {
        std::int64_t From, To;
        int Limit;
        std::string Join, Application, Invitation;
    } cases[] = {{0, Open, 30, "", "", ""},
                 {0, OnlyNamed, 30, "", "", ""},
                 {0, Full, 30, full, "", full},
                 {0, Full, 0, "", "", ""},
                 {0, HighAndFull, 30, level, level, level},
                 {0, Unknown, 30, null, null, null},
                 {0, 0, 30, "guildId is 0", "guildId is 0", "Guild id in invitation equals 0"},
                 {Open, Open, 30, own, own, ""},
                 {LedAlone, Open, 30, "", "", ""},
                 {LedWithMate, Open, 30, master, "", master},
                 {LedWithMate, Full, 30, full, "", full}};
    Bridge::Root root;
    root.Update(Guilds);
    for (const auto& c : cases) {
        root.Player.GuildId.Set(c.From);
        const auto reason = [&](JoinWay way) {
            // No refusal becomes a default JoinRefusal, whose empty reason matches the empty
            // strings in the table.
            return CheckJoin(root, c.To, c.Limit, way).value_or(JoinRefusal()).Reason;
        };
        SCOPED_TRACE(testing::Message() << c.From << " to " << c.To);
        EXPECT_EQ(reason(JoinWay::Join), c.Join);
        EXPECT_EQ(reason(JoinWay::Application), c.Application);
        EXPECT_EQ(reason(JoinWay::Invitation), c.Invitation);
    }
}

TEST(JoinRulesTest, TheOlderChoiceSkipsFullAndUnknownGuilds) {
    Bridge::Root root;
    root.Update(Guilds);
    root.Update(R"({"guild_search_ids": [2, 9, 4, 1]})");
    // Guild 2 is full with 30 of 30 and guild 9 is unknown; the others keep the order of the ids,
    // 4 before 1.
    EXPECT_THAT(FoundGuildsWithRoom(root), testing::ElementsAre(root.Guilds.GetGuild(4), root.Guilds.GetGuild(1)));
}

}  // namespace
}  // namespace Velmora
