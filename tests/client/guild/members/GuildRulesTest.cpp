/*
 * Checks three sets of guild rules without a screen or a server: which menu a member's row offers,
 * how the best players are ordered, and which picture a trophy gets. A test fills a Bridge::Root
 * from JSON, as Update merges it in, then asks the rule and compares its answer with a table or a
 * list.
 */
#include "client/guild/members/HistoryRules.h"
#include "client/guild/members/MemberRules.h"
#include "game/model/Root.h"

#include <gmock/gmock.h>

namespace Velmora {
namespace {

TEST(GuildRulesTest, ARowsMenuGoesByTheRolesOfViewerAndMember) {
    using enum ManagementMenuState;
    constexpr std::int64_t Master = 1, Deputy = 2, OtherDeputy = 3, Member = 4, Bot = -5, Stranger = 0;
    // The bot's entry is empty like the plain member's, so only its negative id can lead to
    // BotMenu. Id 0 is not in the guild at all, which makes the stranger a viewer without a role.
    Bridge::Root root;
    root.Update(R"({"guilds": {"10": {"members": {
        "1": {"gm": true}, "2": {"deputy": true}, "3": {"deputy": true}, "4": {}, "-5": {}}}}})");
    const Bridge::Guild& guild = *root.Guilds.GetGuild(10);
    const struct {
        std::int64_t Viewer, Shown;
        ManagementMenuState Expected;
    } cases[] = {{Master, Master, Unavailable},
                 {Master, Deputy, GuildMasterToDeputy},
                 {Master, Member, GuildMasterToMember},
                 {Master, Bot, BotMenu},
                 {Deputy, Master, Unavailable},
                 {Deputy, Deputy, Unavailable},
                 {Deputy, OtherDeputy, Unavailable},
                 {Deputy, Member, DeputyToMember},
                 {Deputy, Bot, BotMenu},
                 {Member, Deputy, Unavailable},
                 {Member, Bot, Unavailable},
                 {Stranger, Member, Unavailable}};
    for (const auto& c : cases)
        EXPECT_EQ(GetManagementMenuState(guild, *guild.Members.GetMember(c.Shown), c.Viewer), c.Expected)
            << c.Viewer << " looks at " << c.Shown;

    EXPECT_FALSE(CanMakeAnotherDeputy(guild));
    // Update changes just the named field: member 2 stays deputy, and the count falls from two,
    // which is the limit here, to one.
    root.Update(R"({"guilds": {"10": {"members": {"3": {"deputy": false}}}}})");
    EXPECT_TRUE(CanMakeAnotherDeputy(guild));
}

TEST(GuildRulesTest, TheBestPlayersStandInRisingOrder) {
    Bridge::Root root;
    root.Update(R"({"guild_history": {"10": {"top3": [
        {"pl": 1, "killed": 5, "mvps": 0}, {"pl": 2, "killed": 3, "mvps": 2}, {"pl": 3, "killed": 3, "mvps": 1}]}}})");
    std::vector<std::int64_t> ids;
    // Kills count before mvps: players 2 and 3 both have 3 kills, so 1 mvp puts player 3 lowest,
    // and 5 kills put player 1 last.
    for (const auto& player : TopPlayersOf(*root.GuildsHistory.Get(10))) ids.push_back(player.Id.Value);
    EXPECT_THAT(ids, testing::ElementsAre(3, 2, 1));
}

TEST(GuildRulesTest, ATrophysPictureIsItsOwnOrItsDivisionsOrItsSeasons) {
    // A trophy with an id uses its own picture and skips the division: id 9 is unknown, so it gets
    // the season's 100, not 800. Without an id the division decides, but only while new trophies
    // are shown. Season 5 is unknown and gives 0.
    const struct {
        int StaticId, Division, Season;
        bool ShowsNewTrophies;
        std::uint64_t Expected;
    } cases[] = {{7, 2, 1, true, 700},  {9, 2, 1, true, 100}, {9, 2, 5, true, 0}, {0, 2, 1, true, 800},
                 {0, 2, 1, false, 100}, {0, 3, 1, true, 100}, {0, 3, 5, true, 0}};
    for (const auto& c : cases) {
        Bridge::Root root;
        root.Update(R"({"static_trophies": [{"id": 7, "div_no": 1, "i": 700}, {"id": 8, "div_no": 2, "i": 800}],
                        "static_seasons": [{"no": 1, "g_tr": 100}]})");
        root.StaticGameSettings.ShowNewTrophies.Value = c.ShowsNewTrophies;
        Bridge::GuildHistoryTrophy trophy;
        trophy.StaticId.Set(c.StaticId);
        trophy.DivisionNo.Set(c.Division);
        trophy.SeasonNo.Set(c.Season);
        EXPECT_EQ(TrophyAssetIdOf(root, trophy), c.Expected) << &c - cases;
    }
}

}  // namespace
}  // namespace Velmora
