// Whatever a player would miss goes on after the server has ended, no matter how it ended.
#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/season/Seasons.h"
#include "tests/framework/localserver/WorldTest.h"

#include <csignal>
#include <fmt/format.h>
#include <fstream>
#include <sys/resource.h>

namespace Server {
namespace {

constexpr std::int64_t Midnight = Start - Start % Day;

// Saves before each answer, as the server does, and never ends in an orderly way.
struct RestartsTest : Test {
    void Restart(std::int64_t later = 0) {
        Now += later;
        Game.reset();
        Files.emplace(Folder.Path());
        Game.emplace(Settings, Files->Load(), Now);
    }

    Document Ask(std::string_view task, Document request = {}) {
        request["task"] = task;
        request.emplace("token", Token);
        Game->Advance(Now);
        const Document answer = Game->Answer(request, Now);
        Files->Save(*Game);
        EXPECT_FALSE(answer.contains("ysmg") || answer.contains("error")) << task << serialize(answer);
        return answer;
    }

    void ComeIn() {
        Restart();
        Token = TextIn(DocumentIn(Ask("unlogged/createplayer"), "login"), "token");
    }

    // All that would be missed.
    Document Seen() {
        const Document login = Ask("logged/player/init");
        Document seen = Only(login, {"player", "battle_log", "gifts", "season", "tournaments", "tournament_list",
                                     "boss_events", "boss_event_streak", "chat", "chat_pinned"});
        for (const char* list : {"getleague", "getleagueranking", "getleaguestats"})
            Add(seen, Only(Ask(std::string("logged/battle/") + list),
                           {"league_preview", "league_ranking", "league_stats", "season_rank_pos"}));
        return seen;
    }

    void ExpectAllAsBefore(const Document& before) {
        const Document after = Seen();
        EXPECT_EQ(after.size(), before.size());
        for (const auto& [key, value] : before) EXPECT_EQ(serialize(after.at(key)), serialize(value)) << key;
    }

    std::int64_t Now = Midnight;
    const WorldSettings Settings = WithEvents();
    const Engine::TemporaryFolder Folder;
    std::optional<SaveFiles> Files;
    std::optional<World> Game;
    std::string Token;
};

// Through a day that begins with the world, with a night in it. Each of its fights has to leave one result.
struct DayOfRestartsTest : RestartsTest {
    using Fight = std::pair<std::string, std::int64_t>;  // the guilds or the event, and its end

    void RollEverywhere() {
        const Document battles = DocumentIn(Ask("logged/player/init"), "battle_log");
        for (const auto& [id, value] : battles) {
            const Document& battle = value.as_object();
            const std::string_view type = TextIn(battle, "typ");
            const bool isEvent = type == "event";
            const std::int64_t lines = isEvent ? 1 : LineCount;
            const std::int64_t end = NumberIn(battle, "livets") + lines * NumberIn(battle, "linesec");
            if (Now < NumberIn(battle, "livets") || Now >= end) continue;
            const Document answer =
                Ask(isEvent        ? "logged/bossevent/move"
                    : type.empty() ? "logged/battle/move"
                                   : "logged/tournament/move",
                    {{"battle_id", id}, {"line", lines - 1}, {"multiplier", 1}, {"dev_force_move", "Attack"}});
            ASSERT_TRUE(answer.contains("move")) << serialize(answer);
            const std::string path = "/battle_log/" + std::string(id) + "/fighters/" + Key(lines - 1) + "/0/sc";
            const std::string sides = isEvent ? Key(NumberIn(battle, "eid"))
                                              : Key(NumberIn(battle, "guild1")) + ":" + Key(NumberIn(battle, "guild2"));
            Scores[{sides, end}] = At(answer, path);
        }
    }

    void TakeResults() {
        int foughtByOthers = 0;
        const Document gifts = DocumentIn(Ask("logged/player/getgifts"), "gifts");
        for (const auto& [id, value] : gifts) {
            const Document& gift = value.as_object();
            const std::int64_t layout = NumberIn(gift, "layout"), end = NumberIn(gift, "ts");
            if (layout == 13)
                Results.emplace(Fight(Key(NumberIn(gift, "seid")), end), NumberIn(gift, "r1"));
            else if ((layout == 2 || layout == 16) && NumberIn(gift, "own_sc") > 0)
                Results.emplace(Fight(Key(NumberIn(gift, "g1")) + ":" + Key(NumberIn(gift, "g2")), end),
                                NumberIn(gift, "own_sc"));
            else if (layout == 2)
                ++foughtByOthers;
            else if (layout == 15)
                ++Places;
            if (layout > 1) Ask("logged/player/collectgift", {{"gift_id", id}});
        }
        EXPECT_LE(foughtByOthers, 2) << "nobody wants to tap away a night's results";
    }

    // Within a season no guild loses what it has.
    void ExpectTableToGrow() {
        const Document answer = Ask("logged/battle/getleagueranking");
        for (const value& row : ListIn(answer, "league_ranking"))
            for (const int column : {1, 2, 3}) {
                std::int64_t& known = Table[{At(row, "/0"), column}];
                const std::int64_t present = At(row, "/" + std::to_string(column));
                EXPECT_GE(present, known) << "guild " << At(row, "/0") << " at " << (Now - Midnight) / 60;
                known = present;
            }
    }

    std::map<Fight, std::int64_t> Scores;
    std::multimap<Fight, std::int64_t> Results;
    std::map<std::pair<GuildId, int>, std::int64_t> Table;
    int Places = 0;
};

TEST_F(DayOfRestartsTest, EveryFightLeavesItsResultOnceAndNothingElseIsLost) {
    ComeIn();
    for (int turn = 0; turn < 20; ++turn) {
        RollEverywhere();
        Ask("logged/guild/addchat", {{"msg", "Turn " + std::to_string(turn)}});
        const Document before = Seen();
        if (turn % 2 == 0)  // killed in the middle of a line, whose answer has never gone out
            std::ofstream(Folder.Path() / "localserver/Game.jsonl", std::ios::app) << R"({"players":{"1001":{"pl)";
        Restart();
        ExpectAllAsBefore(before);

        const std::int64_t pause = turn == 12 ? 9 * Hour : turn % 4 == 3 ? 2 * Hour : 13 * 60;
        if (turn % 4 == 1) Game->Advance(Now + pause / 2);  // nobody has heard of it
        Restart(pause);
        TakeResults();
        ExpectTableToGrow();
    }
    Restart(4 * Hour);
    TakeResults();
    EXPECT_THAT(Results, ElementsAreArray(Scores));
    EXPECT_GT(Scores.size(), 40u);
    EXPECT_GT(Places, 2);
}

// The lines that have ended in this season, and the battles that were fought in it from start to end.
std::map<GuildId, std::pair<std::int64_t, std::int64_t>> FoughtInSeason(World& world) {
    std::map<GuildId, std::pair<std::int64_t, std::int64_t>> fought;
    for (auto& [id, battle] : world.State<League>().Battles) {
        if (battle.Kind != BattleKind::League) continue;
        for (std::int64_t line = 0; line < battle.FinishedLines(); ++line) {
            if (battle.EndOf(line) <= SeasonStart(world)) continue;
            std::int64_t lead = 0;
            for (const value& fighter : battle.Fighters(line))
                lead += At(fighter, "/tm") == 1 ? At(fighter, "/sc") : -At(fighter, "/sc");
            if (lead != 0) ++fought[battle.GuildOf(lead > 0 ? 1 : 2)].first;
        }
        for (const std::int64_t team : {1, 2})
            fought[battle.GuildOf(team)].second += battle.HasEnded() && battle.Start() >= SeasonStart(world);
    }
    return fought;
}

TEST_F(RestartsTest, OnlyTheLastLinesCountOfABattleThatRunsOverTheSeasonsEnd) {
    ComeIn();
    for (const std::int64_t step : {100, 3000}) {
        const std::int64_t end = SeasonEnd(*Game);
        Restart(end - 700 - Now);
        while (Now < end + 2000) Restart(step);
        EXPECT_EQ(SeasonStart(*Game), end);
        for (const auto& [guild, fought] : FoughtInSeason(*Game)) {
            const Standing& standing = Game->State<League>().Standings.at(guild);
            EXPECT_EQ(std::pair(standing.LinesWon, standing.BattlesDone), fought) << guild << ", " << step;
        }
    }
}

TEST_F(RestartsTest, AClockThatHasGoneBackLeavesNobodyWithoutBattles) {
    ComeIn();
    for (const std::int64_t back : {std::int64_t{30}, std::int64_t{2000}, 5 * Hour, 400 * Day}) {
        Restart(Day + 600);
        Ask("logged/player/init");
        Restart(-back);
        std::set<std::string> running;
        const Document battles = DocumentIn(Ask("logged/player/init"), "battle_log");
        for (const auto& [id, battle] : battles)
            if (At(battle, "/livets") <= Now && At(battle, "/finline") < At(battle, "/linescnt"))
                running.emplace(TextIn(battle.as_object(), "typ"));
        EXPECT_THAT(running, ElementsAre("", "event", "tournament")) << back;

        const std::int64_t fought = Game->State<League>().Standings.at(10).BattlesDone;
        Game->Advance(Now += 1800);
        EXPECT_GT(Game->State<League>().Standings.at(10).BattlesDone, fought) << back;
        EXPECT_LE(SeasonEnd(*Game), Now + 7 * Day) << back;
        const Document schedule = Ask("logged/battle/getleague");
        for (const value& battle : ListIn(schedule, "league_preview"))
            EXPECT_THAT(At(battle, "/ts"), AllOf(Ge(SeasonStart(*Game)), Lt(SeasonEnd(*Game)))) << back;
    }
}

// There is room again right after the failure, when half a line has been written.
TEST_F(RestartsTest, AFullDiskDamagesNothingAndAllIsSavedWhenThereIsRoomAgain) {
    ComeIn();
    Seen();  // saves what the first requests change, so that the failed line is a short one
    static rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    const rlimit full{.rlim_cur = file_size(Folder.Path() / "localserver/Game.jsonl") + 10, .rlim_max = limit.rlim_max};
    std::signal(SIGXFSZ, [](int) { setrlimit(RLIMIT_FSIZE, &limit); });
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_THROW(Ask("logged/player/changename", {{"name", "Thrifty"}}), std::system_error);
    std::signal(SIGXFSZ, SIG_DFL);
    EXPECT_NO_THROW(Files->Load());

    const Document before = Seen();
    Restart();
    ExpectAllAsBefore(before);
    EXPECT_EQ(TextIn(DocumentIn(before, "player"), "name"), "Thrifty");
}

TEST_F(RestartsTest, AnOlderFolderIsTakenOverWithAllThatItHolds) {
    World older(Settings, {}, Now);
    Player& player = older.AddPlayer(Now);
    Document saved = player.Own.Whole();
    Add(saved, {{"token", player.Token}, {"player", player.Wire}});
    Folder.Write("localserver/Players.json", serialize(Document{{"1001", saved}}));
    Folder.Write("localserver/Saved.json", fmt::format(R"({{"next_battle_id": 500, "last_results": {{"480":
        {{"b": 480, "g1": 10, "g2": 20, "ts": {}, "r1": 12, "r2": 8, "l1": 6, "l2": 4}}}}}})",
                                                       Now - Hour));
    Token = player.Token;
    for (const bool isSaved : {false, false, true, true}) {
        Restart();
        if (isSaved) EXPECT_EQ(Ask("logged/player/init").at("player").at("id"), player.Id());
        const League& league = Game->State<League>();
        EXPECT_EQ(league.Standings.at(10).BattlesWon, 1);
        EXPECT_EQ(league.Standings.at(20).BattlesDone, 1);
        EXPECT_EQ(league.Battles.begin()->first, 500);
        EXPECT_NE(exists(Folder.Path() / "localserver/Players.json"), isSaved);
    }
}

}  // namespace
}  // namespace Server
