/*
 * Feeds short JSON documents to a game model root and checks what its members answer afterwards.
 * Each test starts with a fresh root from the fixture, and every Update works on what that root
 * already holds, so the calls within a test build on one another and cannot be reordered. Several
 * tests tell apart states that are easily confused: a value that has not come, one that came
 * empty, and one that came filled.
 */
#include "game/model/Root.h"

#include <gmock/gmock.h>

namespace Velmora {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Optional;

class RootTest : public testing::Test {
protected:
    // The members are pasted in as raw JSON text between the braces, so an empty string sends a
    // settings object without members rather than no settings at all.
    void UpdateSettings(const std::string& members) { _root.Update(R"({"static_gamesettings": {)" + members + "}}"); }

    Bridge::Root _root;
    // Refers into _root and so must be declared after it; later updates and Clear show through it.
    const Bridge::StaticGameSettings& _settings = _root.StaticGameSettings;
};

TEST_F(RootTest, TiesARollToTheLevelUpOfTheSameUpdate) {
    // A flag changes with an update that holds its own member: the player alone leaves both as
    // they were, and a move without rewards turns WasLevelUp off while WasBattleMove stays true.
    // The order of the two keys in the document makes no difference.
    const struct {
        const char* Update;
        bool WasLevelUp, WasBattleMove;
    } steps[] = {
        {R"({"move": {}, "levelup_rewards": {}})", true, true},
        {R"({"player": {"en": 5}})", true, true},
        {R"({"move": {}})", false, true},
        {R"({"levelup_rewards": {}, "move": {}})", true, true},
        {R"({"levelup_rewards": {}})", true, false},
        {R"({"move": {}})", false, false},
    };
    for (const auto& step : steps) {
        _root.Update(step.Update);
        EXPECT_EQ(_root.BattleMove.WasLevelUp, step.WasLevelUp) << step.Update;
        EXPECT_EQ(_root.LevelUpRewards.WasBattleMove, step.WasBattleMove) << step.Update;
    }
}

TEST_F(RootTest, AnnouncesInItsOwnOrderWithTheConnectionLast) {
    _root.Update(R"({"ts": 1, "static_chestrusherwards": [], "static_bosseventrewards": [], "move": {},
                     "battle_log": {}, "player": {}})");
    // The members differ in type, so they are compared by address. The time is sent first and
    // still comes last, and empty lists and objects count as changes.
    std::vector<const void*> members;
    for (const auto& changed : _root.ChangedSince(0)) members.push_back(changed.Member);
    EXPECT_THAT(members, ElementsAre(&_root.Player, &_root.BattleLog, &_root.BattleMove, &_root.GoldRushRewards,
                                     &_root.ChestRushRewards, &_root.ServerTimestamp));
}

TEST_F(RootTest, NoAnswerIsNeitherYesNorNo) {
    EXPECT_FALSE(_root.CheckName.IsLastNameAvailable());
    EXPECT_FALSE(_root.FriendCodeStatus.IsCorrect());
    EXPECT_EQ(_root.FriendCodeStatus.Error(), std::nullopt);
    // Clearing a console that has not arrived must not bring it into being.
    _root.Console.ClearResponse();
    EXPECT_FALSE(_root.Console.Present());

    _root.Update(R"({"checkname": "taken", "friend_code_status": "own_code", "deeplink_status": "OK"})");
    EXPECT_FALSE(_root.CheckName.IsLastNameAvailable());
    EXPECT_EQ(_root.FriendCodeStatus.Error(), "own_code");
    EXPECT_FALSE(_root.DeepLinkStatus.IsCorrect());

    // An empty name check means that the name is free. The status is compared with its case, so
    // "ok" passes where "OK" did not.
    _root.Update(R"({"checkname": "", "friend_code_status": "ok", "deeplink_status": "ok", "console": {"msg": "a"}})");
    EXPECT_TRUE(_root.CheckName.IsLastNameAvailable());
    EXPECT_EQ(_root.FriendCodeStatus.Error(), std::nullopt);
    EXPECT_TRUE(_root.DeepLinkStatus.IsCorrect());
    // A console that has arrived keeps an empty response, which is why the fallback is not
    // returned.
    _root.Console.ClearResponse();
    EXPECT_EQ(_root.Console.Response.ValueOr("absent"), "");
}

TEST_F(RootTest, StaticDataAreFetchedForEachNewStampAndAfterARestart) {
    Bridge::StaticDataTimestamp& stamp = _root.StaticDataTimestamp;
    // With no stamp received there is nothing to mark, so the data are still required.
    stamp.MarkDownloaded();
    EXPECT_TRUE(stamp.IsUpdateRequired());

    for (const char* update : {R"({"staticdata_ts": "7"})", R"({"staticdata_ts": "8"})"}) {
        _root.Update(update);
        EXPECT_TRUE(stamp.IsUpdateRequired());
        stamp.MarkDownloaded();
        // The same stamp sent again must not ask for a second download.
        _root.Update(update);
        EXPECT_FALSE(stamp.IsUpdateRequired());
    }

    // Clear also forgets which stamp was downloaded, so "8" counts as new once more.
    _root.Clear();
    _root.Update(R"({"staticdata_ts": "8"})");
    EXPECT_TRUE(stamp.IsUpdateRequired());
}

TEST_F(RootTest, LinePoints) {
    // Asks for lines -1 to 2, so each expectation below lists four answers, the first for a line
    // before the list.
    const auto points = [&] {
        std::vector<int> all;
        for (int line = -1; line <= 2; ++line) all.push_back(_root.Setup.GetLinePoints(line));
        return all;
    };
    EXPECT_THAT(points(), ElementsAre(1, 0, 0, 0));
    _root.Update(R"({"setup": {"linepoints": [3, 2]}})");
    EXPECT_THAT(points(), ElementsAre(1, 3, 2, 1));
    _root.Update(R"({"setup": {"linepoints": []}})");
    EXPECT_THAT(points(), ElementsAre(1, 1, 1, 1));
}

TEST_F(RootTest, ClientStringsMergeByTagAndLanguage) {
    _root.Update(R"({"static_clientstrings": {"T_YES": {"en": "Yes"}}})");
    // The second update adds a language to the tag and must not drop the first one. Lookups heed
    // case, so "DE" finds nothing.
    _root.Update(R"({"static_clientstrings": {"T_YES": {"de": "Ja"}}})");
    EXPECT_EQ(_root.StaticClientStrings.Get("en", "T_YES"), "Yes");
    EXPECT_EQ(_root.StaticClientStrings.Get("de", "T_YES"), "Ja");
    EXPECT_EQ(_root.StaticClientStrings.Get("DE", "T_YES"), std::nullopt);
    EXPECT_EQ(_root.StaticClientStrings.Get("en", "T_NO"), std::nullopt);
}

TEST_F(RootTest, GraphicFilesOfAnyLength) {
    // A short entry is filled up with an empty text, surplus elements are dropped, and an element
    // that is no list becomes an empty entry that keeps its place.
    _root.Update(R"({"files_list": [[1, 2, "a.zip"], [3, 4, "b.zip", "b", "more"], 5]})");
    EXPECT_EQ(ToJson(_root.GraphicFiles), R"([[1,2,"a.zip",""],[3,4,"b.zip","b"],[0,0,"",""]])");
}

TEST_F(RootTest, SettingsThatAreLeftOutSwitchOffButKeepTheirTexts) {
    UpdateSettings(R"("friends_tab_enabled": true, "dices_style": 2, "share_link": "a", "show_guest_login_button": 1)");
    EXPECT_TRUE(_settings.FriendsTabEnabled.Value);
    // The switch and the dice style fall back to their defaults and are no longer written, while
    // the link and the guest button survive.
    UpdateSettings("");
    EXPECT_EQ(ToJson(_settings), R"({"share_link":"a","show_guest_login_button":1})");
}

TEST_F(RootTest, ChancesFollowTheirText) {
    EXPECT_EQ(_settings.SeasonPassNoEnergyChances(), std::nullopt);
    // The setting is a text that holds a JSON list. One element that is no number spoils the whole
    // list, but an empty list is still an answer.
    const std::pair<std::string, std::optional<std::vector<int>>> cases[] = {
        {"[0, 30, 60]", std::vector{0, 30, 60}},
        {"[5]", std::vector{5}},
        {"[]", std::vector<int>{}},
        {"[1, 2", std::nullopt},
        {"[1, null, 3]", std::nullopt},
        {"[1, [2]]", std::nullopt},
        {"7", std::nullopt},
    };
    for (const auto& [text, expected] : cases) {
        UpdateSettings(R"("season_pass_no_energy_chances": ")" + text + '"');
        EXPECT_EQ(_settings.SeasonPassNoEnergyChances(), expected) << text;
    }
}

TEST_F(RootTest, KeptScreensFollowTheirText) {
    UpdateSettings(R"("keep_screens_ios_75": "Main;; Shop")");
    // The text is split at each semicolon; empty pieces and leading spaces are kept.
    EXPECT_THAT(_settings.KeepScreensIos75(), Optional(ElementsAre("Main", "", " Shop")));
    EXPECT_EQ(_settings.KeepScreensAndroid75(), std::nullopt);
    // An empty text gives an empty list, not a list with one empty name.
    UpdateSettings(R"("keep_screens_ios_75": "")");
    EXPECT_THAT(_settings.KeepScreensIos75(), Optional(IsEmpty()));
    _root.Clear();
    EXPECT_EQ(_settings.KeepScreensIos75(), std::nullopt);
}

}  // namespace
}  // namespace Velmora
