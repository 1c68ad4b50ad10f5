// The whole tree against World.json, which is typed from what the server sends and not from the lists of keys.
#include "tests/support/game/World.h"

#include "framework/core/utils/Json.h"
#include "game/model/Root.h"

#include <gmock/gmock.h>
#include <map>
#include <set>

namespace Velmora {
namespace {

using testing::IsEmpty;

// Parsed straight from the document, without passing through the root, so that it can serve as the
// expected side of a comparison.
Json::Object Sent(WorldStep step) { return Json::Deserialize(WorldDocument(step)); }

// Shows the root's state as JSON text. It is parsed again for the comparison, and it is "{}" once
// the root has been cleared.
std::string Written(const Bridge::Root& root) {
    std::string text;
    root.Write(text);
    return text;
}

// A path with "*" for each id and each place in a list: "/guilds/*/members/*".
std::string Below(const std::string& pattern, const std::string& key) {
    // A key made only of digits and underscores counts as an id. The underscore belongs to it
    // because KeyOf joins several numbers with one: "4_2" becomes "*", while "guild1" keeps its
    // name because of its letters.
    return pattern + '/' + (key.find_first_not_of("_0123456789") == std::string::npos ? "*" : key);
}

// Texts are quoted, so the text "5" and the number 5 do not pass for equal. A list shows only its
// size and an object only its kind, because Compare goes on into their contents itself and can
// then name the exact place of a difference.
std::string TextOf(const Json::Object& value) {
    if (const auto* text = value.As<std::string>()) return '"' + *text + '"';
    if (const auto* flag = value.As<bool>()) return *flag ? "true" : "false";
    if (const auto* number = value.As<std::int64_t>()) return std::to_string(*number);
    if (const auto* fraction = value.As<double>()) return fmt::format("{}", *fraction);
    if (const auto* list = value.As<Json::List>()) return fmt::format("a list of {}", list->size());
    return value.As<Json::Map>() ? "an object" : "null";
}

// Looks for all that was sent in what the root writes.
class Comparison {
public:
    // Works in one direction: whatever was sent must be found in what was written, while members
    // that were only written raise no fault. The path carries the real ids for the messages, and
    // the pattern carries stars for looking up the exceptions below. A part that is not found is
    // reported once, since the walk does not go deeper there.
    void Compare(const Json::Object& sent, const Json::Object* written, const std::string& path = "",
                 const std::string& pattern = "") {
        const auto* list = sent.As<Json::List>();
        if (!written) {
            Faults.push_back(path + " is missing");
        } else if (list && _keptByKey.contains(pattern)) {
            // The root writes these lists as objects, so an entry is looked up by its key and not
            // by its place. This has to come before the comparison of texts, which would report a
            // list against an object as a fault.
            for (const Json::Object& entry : *list) {
                const std::string key = KeyOf(entry, pattern);
                Compare(entry, written->Find(key), path + '/' + key, Below(pattern, key));
            }
        } else if (TextOf(sent) != TextOf(*written)) {
            Faults.push_back(path + " is " + TextOf(*written) + ", not " + TextOf(sent));
        } else if (list) {
            // Equal texts have already shown that the other side is a list of the same size, so
            // the cast gives a list and every index exists.
            for (std::size_t i = 0; i < list->size(); ++i)
                Compare((*list)[i], &written->As<Json::List>()->at(i), path + '/' + std::to_string(i), pattern + "/*");
        } else if (const auto* members = sent.As<Json::Map>()) {
            // Only what was sent is walked, so a document that holds part of a record is not held
            // against the parts that came earlier.
            for (const auto& [key, value] : *members) {
                const std::string below = Below(pattern, key);
                if (below == "/player_skins/*/Id") continue;  // the map's key gives it
                Compare(value, written->Find(_secondSpellings.contains(below) ? "No" : key), path + '/' + key, below);
            }
        }
    }

    // Collects the differences of all steps instead of stopping at the first, so one failed run
    // names each place.
    std::vector<std::string> Faults;

private:
    // Puts an underscore before each value and then cuts off the first one: an entry with div 4
    // and no 2 gives "_4_2" and then "4_2". Every member named in the table must be present in the
    // entry, because the result of Find is dereferenced without a check.
    std::string KeyOf(const Json::Object& entry, const std::string& pattern) const {
        std::string key;
        for (const char* member : _keptByKey.at(pattern)) key += '_' + TextOf(*entry.Find(member));
        return key.substr(1);
    }

    // Maps the pattern of a list to the members that form its key, in the order in which the root
    // joins them. A list that the root begins to keep by key needs an entry here, or the
    // comparison reports an object where a list was sent.
    const std::map<std::string, std::vector<const char*>> _keptByKey = {
        {"/static_leaguerewards", {"div", "no"}}, {"/static_seasons", {"no"}},     {"/static_bossevents", {"id"}},
        {"/static_divisionlevel", {"div_no"}},    {"/static_tournaments", {"id"}}, {"/season/chests", {"id"}},
        {"/battle_log/*/fighters/*", {"id"}}};
    // In these tables the number is sent as "no" but written as "No", so Compare looks for the
    // second spelling. The patterns use the spelling that is sent.
    const std::set<std::string> _secondSpellings = {"/static_playerrankingrewards/*/no",
                                                    "/static_dailyloginrewards/*/no", "/static_bosseventrewards/*/no"};
};

// Adds the pattern of the value itself and then those of everything inside it. Stars fold records
// of one kind together, so keys spread over two guilds count as if one guild held them both. An
// empty list adds nothing but its own pattern, so its record's keys must come from another entry.
void CollectPatterns(const Json::Object& value, const std::string& pattern, std::set<std::string>& patterns) {
    patterns.insert(pattern);
    if (const auto* list = value.As<Json::List>())
        for (const Json::Object& element : *list) CollectPatterns(element, pattern + "/*", patterns);
    if (const auto* members = value.As<Json::Map>())
        for (const auto& [key, member] : *members) CollectPatterns(member, Below(pattern, key), patterns);
}

TEST(WorldTest, TheRootKeepsEveryKeyOfEveryDocument) {
    Bridge::Root root;
    Comparison comparison;
    // One root takes the steps in turn, as in a running game. Each is compared at once, because a
    // later step may replace what an earlier one sent.
    for (const WorldStep step : WorldSteps) {
        root.Update(WorldDocument(step));
        // The whole root is written, but only the keys of this step are looked up in it.
        const Json::Object written = Json::Deserialize(Written(root));
        comparison.Compare(Sent(step), &written);
    }
    EXPECT_THAT(comparison.Faults, IsEmpty());
    // The comparison cannot tell whether a member also announced its change, so the count checks
    // that. A newly added key raises the number.
    EXPECT_EQ(root.ChangedSince(0).size(), 77u + 1);  // and the server's time
}

// Works the other way round from the test above: it starts from the keys that the records declare
// and asks for each in the documents. A key that a record knows but no document holds would
// otherwise go untested without notice.
TEST(WorldTest, TheDocumentsHoldEveryKeyOfEveryRecord) {
    // The connection's keys and "del" have tests of their own.
    std::set<std::string> sent = {"/error", "/ysmg", "/req_id", "/maintenance_on", "/version_required"};
    for (const WorldStep step : WorldSteps) CollectPatterns(Sent(step), "", sent);
    // A default-made record is enough, since only its list of keys is read. Failures do not end
    // the test, so one run names every key that still needs a sample.
    const auto expectAt = [&](const std::string& pattern, const Entity& record) {
        for (const std::string_view key : record.Keys()) {
            const std::string path = pattern + '/' + std::string(key);
            EXPECT_TRUE(key == "del" || sent.contains(path)) << path << " is in no document";
        }
    };

    using namespace Bridge;
    // The empty pattern turns the key "player" into "/player", which is how CollectPatterns spells
    // the top level when it starts from an empty text.
    expectAt("", Root());
    expectAt("/login", Login());
    expectAt("/console", Console());
    // Qualified because GoogleTest's own Test class has a member named Setup, which would be found
    // first inside a test body.
    expectAt("/setup", Bridge::Setup());
    expectAt("/tutorial", TutorialSave());
    expectAt("/static_gamesettings", StaticGameSettings());
    expectAt("/shop_rewards", ShopRewards());
    expectAt("/payment_status", PaymentStatus());
    expectAt("/payment_status/confirmed_transactions/*", ConfirmedTransaction());

    expectAt("/player", Player());
    expectAt("/player/horse", PlayerMount());
    expectAt("/player/spass", PlayerSeasonPassData());
    expectAt("/player_skins/*", Skin());
    expectAt("/profile", LatestViewedPlayerProfile());
    expectAt("/pinfo/*", PlayerInfo());
    // Two stars, because the records lie two ids deep.
    expectAt("/player_history/*/*", PlayerHistoryStats());

    expectAt("/guilds/*", Guild());
    expectAt("/guilds/*/members/*", GuildMember());
    expectAt("/guild_applications/*", GuildApplication());
    expectAt("/invitation_list/*", GuildInvitation());
    expectAt("/new_invitation", NewGuildInvitation());
    expectAt("/new_invitation/from_user", GuildInvitationSender());
    expectAt("/new_invitation/to_guild", GuildInvitationInfo());
    expectAt("/guilds_left/*", GuildLeft());
    expectAt("/guild_history/*", GuildHistory());
    expectAt("/guild_history/*/trophies/*", GuildHistoryTrophy());
    expectAt("/guild_history/*/top3/*", GuildHistoryTopPlayer());
    expectAt("/chat/*", ChatEntry());
    expectAt("/translated_chat/*", TranslatedChatEntry());

    expectAt("/gifts/*", Gift());
    expectAt("/gifts/*/details", GiftDetails());
    // "Battle" is a key with letters, so Below leaves it as it is instead of putting a star.
    expectAt("/gifts/*/details/Battle", BattleGiftDetailsReward());
    expectAt("/giftselect/*", GiftToSend());
    expectAt("/player_messages/*", PlayerMessage());

    expectAt("/static_skins/*", StaticSkin());
    expectAt("/static_skingroups/*", StaticSkinGroup());
    expectAt("/static_chests/*", StaticChest());
    expectAt("/static_shops/*", StaticShopProduct());
    expectAt("/static_seasonpasses/*", SeasonPassTier());
    expectAt("/static_seasonpasses/*/normal", Reward());
    expectAt("/static_seasonpasses/*/premium", SpecialTierReward());

    expectAt("/season", Season());
    expectAt("/season/chests/*", SeasonChest());
    expectAt("/static_seasons/*", StaticSeason());
    expectAt("/static_seasons/*/bg", StaticSeasonBackground());
    expectAt("/season_rank_pos/*", SeasonRankingPositionData());
    expectAt("/static_playerrankingrewards/*", PlayerRankingReward());
    expectAt("/league_stats/*", LeagueStat());
    expectAt("/static_divisionlevel/*", DivisionLevel());
    expectAt("/static_leaguerewards/*", StaticLeagueReward());
    expectAt("/static_trophies/*", StaticTrophy());
    expectAt("/static_tournaments/*", StaticTournament());
    expectAt("/tournaments/*", Tournament());
    expectAt("/static_tournamentrewards/*", StaticTournamentReward());
    expectAt("/static_tournamentrewards/*/reward", TournamentReward());
    expectAt("/static_bossevents/*", StaticBossEvent());
    expectAt("/static_bosseventrewards/*", BossEventReward());
    expectAt("/boss_event_streak/*", BossEventStreak());

    expectAt("/battle_log/*", Battle());
    // The first star stands for the line, the second for the place in that line's list of
    // fighters.
    expectAt("/battle_log/*/fighters/*/*", FighterLog());
    expectAt("/move", BattleMove());
    expectAt("/move/crit_result", CritResult());
    expectAt("/league_preview/*", ScheduledBattle());
    expectAt("/tournament_list/*", ScheduledTournamentBattle());
    expectAt("/boss_events/*", BossEvent());

    expectAt("/chest_result/*", ChestReward());
    expectAt("/levelup_rewards", LevelUpRewards());
    expectAt("/offers/*", Offer());
    expectAt("/offers/*/rw", OfferReward());
    expectAt("/static_facebookfriendsreward/*", FacebookFriendsReward());
    expectAt("/static_facebookfriendsreward/*/reward", FacebookReward());
    expectAt("/static_dailyloginrewards/*", DailyLoginReward());
}

TEST(WorldTest, ChangesAreAnnouncedInOneOrderAndEachUnderATypeOfItsOwn) {
    // clang-format off
    const std::vector<std::string_view> order = {
        "chat", "login", "player_skins", "offers", "player", "battle_log", "setup", "console", "move", "guilds",
        "pinfo", "gifts", "static_skins", "giftselect", "checkname", "league_preview", "guild_search_ids",
        "player_history", "assets_ts", "files_list", "static_chests", "chest_result", "static_seasonpasses",
        "league_ranking", "league_stats", "season_rank_pos", "levelup_rewards", "payment_status", "shop_rewards",
        "static_shops", "guild_history", "player2facebook", "set_platform_id", "shop_promo", "static_gamesettings",
        "version_latest", "maintenance_upcomming", "season", "players_season_ranking", "friend_code_status",
        "invitation_list", "new_invitation", "invitation_status", "guilds_left", "static_facebookfriendsreward",
        "onids", "tutorial", "static_playerrankingrewards", "static_dailyloginrewards", "appsflyer_ids",
        "deeplink_status", "deep_energy", "static_clientstrings", "static_leaguerewards", "static_seasons", "forceinit",
        "staticdata_ts", "showjoinpopup", "static_bosseventrewards", "static_chestrusherwards", "boss_event_streak",
        "static_bossevents", "boss_events", "translated_chat", "application_id", "guild_applications",
        "static_skingroups", "static_trophies", "static_divisionlevel", "player_messages", "unread_messages",
        "chat_pinned", "profile", "static_tournaments", "tournaments", "tournament_list", "static_tournamentrewards",
        "error", "ysmg", "req_id", "maintenance_on", "version_required", "ts", "del"};
    // clang-format on
    Bridge::Root root;
    // The whole sequence is compared, so a new key must also be entered above at the place where
    // the root has it; moving a key changes when its listeners are told.
    EXPECT_EQ(root.Keys(), order);

    LoadWorld(root);
    std::set<std::string> types;
    // Listeners subscribe by type, so two members of one type could not be told apart. The
    // insertion reports false when a type name is already in the set.
    for (const auto& changed : root.ChangedSince(0))
        EXPECT_TRUE(types.insert(changed.Type.name()).second) << changed.Type.name();
}

// Must lie within the second login's battle 12, which goes live at 1699999000 with 10 lines of
// 3600 seconds and so ends at 1700035000. Otherwise it would not be the current battle.
constexpr std::int64_t Now = WorldTime + 10;

// Player 77 of guild 20 meets battle 12 and profile 51 again, and gets other catalogues.
constexpr const char* SecondLogin = R"({
    "player": {"id": 77, "guild": 20, "en": 7},
    "guilds": {"20": {"members": {"77": {"name": "Dara"}}}},
    "pinfo": {"51": {"lts": 5}},
    "battle_log": {"12": {"guild1": 20, "guild2": 40, "livets": 1699999000, "linesec": 3600, "linescnt": 10,
                          "fighters": {"0": [{"id": 77, "sc": 9, "shc": 1, "tm": 1, "ow": 1}]}}},
    "gifts": {"611": {"ts": 1699999500, "expts": 1700090000, "layout": 1, "type": 2, "cnt": 1}},
    "player_messages": {"711": {"ts": 1699999500, "exp": 1700090000}},
    "league_preview": [{"b": 12, "g1": 20, "g2": 40, "ts": 1699999000}],
    "static_skins": [{"id": 205, "t": 5, "q": 3, "fm": 1, "sg": 8}]})";

// Each answer as a number: a list's size, an entry's id, 0 for none.
struct Query {
    // Holds the source text of the question, so a failure shows the very expression that was
    // asked.
    const char* Name;
    // The first is expected with the world loaded and the client's own marks set, the second after
    // a restart and SecondLogin. In between, on the cleared root, every question must answer 0, so
    // no field is needed for that.
    std::int64_t OfFirstPlayer, OfSecondPlayer;
    std::function<std::int64_t(const Bridge::Root&)> Ask;
};
// A macro, because it needs the question both as text and as code. Commas in a question must stand
// within parentheses, since the preprocessor splits its arguments at bare ones, even inside
// braces. The cast turns flags, sizes and ids into one type.
#define QUERY(first, second, question)                                                                         \
    Query {                                                                                                    \
#question, first, second, [](const Bridge::Root& root) { return static_cast<std::int64_t>(question); } \
    }

// Turns "no such entry" into 0, so that questions about a single entry fit the table and can be
// asked of an empty root.
template <class Entry>
std::int64_t IdOf(const std::shared_ptr<Entry>& entry) {
    return entry ? entry->Id : 0;
}

// The pointer to a member function chooses which best score is asked for. The battle is gone after
// Clear, hence the check before its actions are used.
std::int64_t BestOfBattle12(const Bridge::Root& root, BestScore (Bridge::GuildBattleActions::*best)() const) {
    const auto battle = root.BattleLog.GetBattle(12);
    return battle ? (battle->GetActions<Bridge::GuildBattleActions>()->*best)().PlayerId : 0;
}

// Each question must be answerable on an empty root and give 0 there. That is why player 51 is
// looked for before being read, why an optional battle falls back to 0, and why the question about
// the static data is negated: a cleared root does require the update.
std::vector<Query> Queries() {
    // The second column follows from SecondLogin alone. Energy 7 after nothing is a difference of
    // 7, and player 51 shows the sent timestamp 5 instead of the Now that was set by hand. In
    // battle 12 player 77 is best, where 51 and 42 were before; any trace of the old scores would
    // change that.
    return {
        QUERY(-1, 7, root.Player.EnergyDiff()),
        QUERY(1, 0, root.Player.LevelDiff()),
        QUERY(1, 0, root.Player.ForcedMount.has_value()),
        QUERY(1, 0, root.Player.AmIGuildMaster(root.Guilds)),
        QUERY(2, 0, root.Player.SeasonPassData.GetMaxTakenNo(true)),
        QUERY(4, 0, root.SkinsInventory.GetAmount(root.StaticSkins, SkinType::ChestKey)),
        QUERY(Now, 5, root.PlayersInfo.Contains(51) ? root.PlayersInfo.GetPlayer(51)->LastTimestamp() : 0),
        QUERY(42, 0, IdOf(root.PlayersHistory.GetPlayerHistory(42))),
        QUERY(1, 0, root.OnlinePlayers.IsOnline(43)),

        QUERY(3, 1, root.Guilds.GetAll().size()),
        QUERY(20, 0, IdOf(root.Guilds.FindGuildByGuildMember(51))),
        QUERY(1, 0, root.GuildApplicationList.GetInChronologicalOrder().size()),
        QUERY(1, 0, root.GuildsLeft.GetBlockedInfo(30, Now) != nullptr),
        QUERY(1, 0, root.NewGuildInvitation.Seen),
        QUERY(2, 0, root.Chat.GetAll({.OtherGuildId = 0}).size()),
        QUERY(4, 0, root.Chat.GetAnyUnreadMessagesCount({}, {}, 20, std::nullopt, 13, 42, 30)),
        QUERY(1, 0, root.ChatPinnedMessage.Get() != nullptr),

        QUERY(601, 611, IdOf(root.Gifts.GetNewestGift())),
        QUERY(1, 1, root.Gifts.GetGifts().size()),
        QUERY(1, 0, root.Gifts.GetBattleGifts().size()),
        QUERY(603, 0, IdOf(root.Gifts.GetFirstHiddenGift(Bridge::Gift::Group::League))),
        QUERY(2, 1, root.PlayerMessages.GetMessages().size()),
        QUERY(702, 711, IdOf(root.PlayerMessages.GetFirstUnreadMessage())),
        QUERY(1, 0, root.PlayerMessages.GetAwardsToClaimCount()),
        QUERY(50, 0, root.ChestResult.GetEnergyFromDuplicates()),
        QUERY(1, 0, root.ChestResult.Claimed),

        QUERY(1, 0, !root.StaticDataTimestamp.IsUpdateRequired()),
        QUERY(1, 0, root.StaticSkins.Get(105) != nullptr),
        QUERY(0, 1, root.StaticSkins.Get(205) != nullptr),
        QUERY(1, 0, root.StaticSkins.GetAllByQuality(3, PlayerGender::Female).size()),
        QUERY(2, 0, root.StaticSkins.GetAllBySkinGroup(7).size()),
        QUERY(2, 0, root.StaticSeasonPass.Get(4).size()),
        QUERY(1, 0, root.StaticGameSettings.KeepScreensAndroid50().has_value()),
        QUERY(1, 0, root.StaticGameSettings.SeasonPassNoEnergyChances().has_value()),

        QUERY(2, 1, root.LeaguePreview.GetAllDays().size()),
        QUERY(2, 1, root.LeaguePreview.GetLeagueDay(12)),
        QUERY(1, 0, root.LeaguePreview.GetBattle(11) != nullptr),
        QUERY(3, 0, root.LeagueRanking.GetAroundGuild(10, 1).size()),
        QUERY(1, 0, root.Tournaments.GetActive(Now) != nullptr),
        QUERY(1, 0, root.TournamentBattles.GetByStage(3).size()),
        QUERY(1, 0, root.BossEvents.GetFutureEvents(Now).size()),

        QUERY(1, 0, root.BattleLog.GetActiveBattles(10, Now).size()),
        QUERY(12, 12, root.BattleLog.GetCurrentBattle(20, Now)),
        QUERY(13, 0, root.BattleLog.GetCurrentBossEvent(Now).value_or(0)),
        QUERY(14, 0, root.BattleLog.GetCurrentTournamentBattle(10, Now)),
        QUERY(1, 0, root.BattleLog.GetAnyBattleFighter(42) != nullptr),
        QUERY(51, 77, BestOfBattle12(root, &Bridge::GuildBattleActions::GetBestChampionScore)),
        QUERY(42, 77, BestOfBattle12(root, &Bridge::GuildBattleActions::GetBestTankScore)),
        QUERY(1, 0, root.BattleMove.WasLevelUp),
        QUERY(1, 0, root.LevelUpRewards.WasBattleMove),
    };
}

TEST(WorldTest, NothingOfTheFirstPlayerOutlivesAFullRestart) {
    Bridge::Root root;
    LoadWorld(root);
    // These marks are set by calls and not by a document, so Clear has to drop them as well as
    // what was received.
    root.Player.ForcedMount = Bridge::PlayerMount(107, Bridge::PlayerMount::NeverExpires);
    root.PlayersInfo.GetPlayer(51)->SetOnlineTimestamp(Now);
    root.NewGuildInvitation.Seen = true;
    root.ChestResult.Claim();
    root.StaticDataTimestamp.MarkDownloaded();
    // Asked before the restart to show that the questions do find the first player's data; without
    // this the zeros afterwards would prove little.
    for (const Query& query : Queries()) EXPECT_EQ(query.Ask(root), query.OfFirstPlayer) << query.Name;

    root.Clear();
    // The written text covers the received data, while the questions also reach marks and derived
    // answers, so both are checked.
    EXPECT_EQ(Written(root), "{}");
    for (const Query& query : Queries()) EXPECT_EQ(query.Ask(root), 0) << query.Name;

    // The second login uses battle 12 and profile 51 again on purpose: a leftover under the same
    // id would merge with the new entry and show in the answers.
    root.Update(SecondLogin);
    root.Update(R"({"staticdata_ts": "1699900000"})");  // as before, yet nothing of it is downloaded now
    for (const Query& query : Queries()) EXPECT_EQ(query.Ask(root), query.OfSecondPlayer) << query.Name;
}

}  // namespace
}  // namespace Velmora
