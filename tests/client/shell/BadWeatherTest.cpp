// The whole client while the server is away or in the way, and with input that is wrong.
#include "engine/canvas/Image.h"
#include "tests/support/client/ShellTest.h"
#include "tests/support/framework/EnvironmentVariable.h"

namespace Velmora {
namespace {

using namespace testing;

struct BadWeatherTest : ShellTest {
    // Energy() is compared later, so the number in the bar has to be at rest before it is read.
    void GoHomeAndLetTheBarCount() {
        GoHome();
        StepSeconds(1);
    }
    std::string Energy() { return TextOf("TopMenu/Energy/Amount"); }
    // testing::Value turns a matcher into a plain bool, so that it can serve as the condition of a
    // wait.
    bool WasLogged(const char* text) const { return testing::Value(Log(), Contains(HasSubstr(text))); }
};

// The first server runs only long enough to create a player. The client then starts alone, and
// when a server comes back with the same data the same player must reach the home screen without a
// tap.
TEST_F(BadWeatherTest, AClientThatStartsBeforeTheServerWaitsAndGoesOnByItself) {
    // The server tells the time by the test's clock. The lambda holds its own copy of the pointer,
    // so it does not reach into the fixture.
    Server::ServerOptions options{.Clock = [clock = _clock] { return clock->GetUnixTimeSeconds(); },
                                  .DataFolder = _data.Path()};
    std::optional<Server::LocalServer> server(options);
    // The port that the first server got goes into the options too, so that the later server
    // listens where the client is still looking.
    _serverPort = options.Port = server->Port();
    StartAgain();
    GoHome();
    const std::int64_t player = Data().Player.Id.Value;

    server.reset();
    StartAgain();
    // Together with the next wait this puts the message between 2.9 and 3.9 seconds after the
    // start.
    StepSeconds(2.9);
    EXPECT_FALSE(IsShown("NoConnection"));
    EXPECT_TRUE(StepUntilShown("NoConnection", 1));
    TakePictures("start-without-server");
    StepSeconds(60);
    EXPECT_TRUE(IsShown("Panels/Loading") && IsShown("NoConnection"));

    ASSERT_EQ(server.emplace(options).Port(), options.Port);
    ASSERT_TRUE(StepUntilShown("Panels/Main"));
    Settle();
    StepSeconds(1);
    EXPECT_EQ(Data().Player.Id.Value, player);
    EXPECT_FALSE(IsShown("NoConnection") || IsShown("ReloadCover"));
}

TEST_F(BadWeatherTest, ADroppedConnectionLeavesTheSameHomeScreen) {
    GoHomeAndLetTheBarCount();
    // Kept over the reconnection on purpose: a rebuilt screen would have new objects, and these
    // references would no longer lead to active ones.
    const auto home = Find("Panels/Main"), battle = Find("Battles/Fight");
    const std::string energy = Energy();
    Control("drop");
    ASSERT_TRUE(StepUntilShown("ReloadCover"));
    // Also ends when the home screen disappears, so that this failure shows in the checks below
    // and not as a long wait.
    ASSERT_TRUE(WaitUntil([&] { return !IsShown("ReloadCover") || !IsShown("Panels/Main"); }));
    StepSeconds(4);
    EXPECT_TRUE(home && home->IsActiveInHierarchy());
    EXPECT_TRUE(battle && battle->IsActiveInHierarchy());
    EXPECT_EQ(Energy(), energy);
    EXPECT_FALSE(IsShown("NoConnection"));

    PressKey(Key::Escape);
    ASSERT_TRUE(StepUntilShown("Confirm/No"));
    StepSeconds(0.5);
    Tap("Confirm/No");
    EXPECT_TRUE(StepUntil([&] { return !IsShown("Confirm"); })) << "nothing blocks the taps";
}

// Of 60 seconds about 20 have passed at the check, so the display reads 00:40 or a little less; a
// countdown begun anew by the drop would show more. The next 35 seconds end before the maintenance
// does, and the 35 after them reach beyond it.
TEST_F(BadWeatherTest, AMaintenanceLastsToItsEndAlsoOverADroppedConnection) {
    GoHome();
    Control("maintenance 60");
    ASSERT_TRUE(StepUntilShown("ServerMaintenance"));
    StepSeconds(10);
    Control("drop");
    StepSeconds(10);
    EXPECT_THAT(TextOf("ServerMaintenance/Time"), AnyOf(StartsWith("00:3"), "00:40"));
    EXPECT_FALSE(IsShown("ReloadCover"));
    EXPECT_FALSE(StepUntilShown("Panels/Main", 35));
    EXPECT_TRUE(StepUntilShown("Panels/Main", 35));
}

TEST_F(BadWeatherTest, NothingLeadsOnFromARequiredUpdate) {
    GoHome();
    Control("version 1.0.2");
    // A new start asks for this configuration first, so the requirement has to stand in it as well
    // as in the server's message.
    Answer("unlogged/getpreconfig", R"({"version_required": "1.0.2"})");
    const std::pair<const char*, std::function<void()>> attempts[] = {
        {"the back key", [this] { PressKey(Key::Escape); }},
        {"a new connection", [this] { Control("drop"); }},
        {"a new start", [this] { StartAgain(); }},
    };
    ASSERT_TRUE(StepUntilShown("GameUpdateRequired"));
    for (const auto& [name, attempt] : attempts) {
        SCOPED_TRACE(name);
        attempt();
        EXPECT_FALSE(StepUntilShown("Panels/Main", 10));
        EXPECT_EQ(TextOf("GameUpdateRequired/MinVersion"), "1.0.2");
        for (const char* cover : {"ReloadCover", "Confirm", "SocialLogin"}) EXPECT_FALSE(IsShown(cover)) << cover;
    }
}

TEST_F(BadWeatherTest, AGiftFliesIntoTheBarBeforeItsNumberCounts) {
    GoHomeAndLetTheBarCount();
    const int before = std::stoi(Energy());
    // The data holds the full amount at once, while the bar is meant to lag behind. With 100 in
    // the bar it still shows 100 while the gift flies, then something below 125, and 125 at the
    // end.
    Fill(fmt::format(R"({{"deep_energy": 25, "player": {{"en": {}}}}})", before + 25));
    ASSERT_TRUE(StepUntilShown("RewardsPopup"));
    StepSeconds(1);
    Tap("RewardsPopup/Collect");
    ASSERT_TRUE(StepUntil([this] { return !Find("TopMenu/Energy/FlyIn")->Children().empty(); }));
    EXPECT_EQ(std::stoi(Energy()), before);
    ASSERT_TRUE(StepUntil([&] { return std::stoi(Energy()) > before; }));
    EXPECT_LT(std::stoi(Energy()), before + 25);
    EXPECT_TRUE(StepUntil([&] { return std::stoi(Energy()) == before + 25; }));
}

TEST_F(BadWeatherTest, WithoutTranslationsTagsLeadHome) {
    for (const char* table : {"", "<html>"}) {
        _content.Write("vl_translations.json", table);
        StartAgain();
        GoHome();
        EXPECT_EQ(TextOf("Battles/Fight"), "T_HOME_BATTLE_FIGHT");
        // The table's complaint comes once for each start. Anything else that is reported has to
        // be about a single missing tag.
        EXPECT_THAT(Problems(),
                    AllOf(Contains("Serialized translations are null!").Times(1),
                          Each(AnyOf(HasSubstr("translations are null"), HasSubstr("no translation for tag")))));
    }
}

TEST_F(BadWeatherTest, NonsenseFromTheServerLeavesAPlainHomeScreen) {
    Answer("unlogged/getlatestclientversion", R"({"version_latest": "soon"})");
    GoHome();
    // Proves that the question was asked, as otherwise the missing offer would say nothing about
    // the nonsense answer.
    EXPECT_THAT(TakeTasks(), Contains("unlogged/getlatestclientversion"));
    EXPECT_FALSE(IsShown("UpdateAvailable"));

    const auto flag = Find("Battles/Guild1/Flag")->Get<Image>();
    // The first three codes try to lead out of the flags' folder. The only proper one comes last,
    // so that the flag it switches on cannot be taken for the success of another code. The wrong
    // ones get 0.2 seconds, since their wait runs to its end.
    for (const std::string code : {"../Europe/DE", R"(..\\DE)", "../../BotAvatar", "DE"}) {
        Fill(fmt::format(R"({{"guilds": {{"{}": {{"c": "{}"}}}}, "battle_log": {{}}}})", Data().Player.GuildId.Value,
                         code));
        StepFrames(2);
        EXPECT_EQ(WaitUntil([&] { return flag->IsEnabled(); }, code == "DE" ? 10 : 0.2), code == "DE") << code;
    }
}

TEST_F(BadWeatherTest, WithoutAGeolocationAnswerTheCountryIsTheDevices) {
    const EnvironmentVariable deviceLocale{"LC_ALL", "fr_FR.UTF-8"};
    // The server is a temporary and is gone at the end of this statement, so nothing of the test
    // answers at the address that remains.
    const std::string nowhere = Server::LocalServer().HttpUrl();
    _content.Write("Tessane/IpStackSettings.json",
                   fmt::format(R"({{"IsEnabled": true, "AccessKey": "key-4711", "Endpoint": "{}check"}})", nowhere));
    StartAgain();
    GoHome();
    ASSERT_TRUE(WaitUntil([this] { return WasLogged("cannot download data"); }, 60));
    EXPECT_EQ(Core().DeviceInfo.Locale().CountryCode(), "FR");
    EXPECT_FALSE(WasLogged("key-4711"));
}

}  // namespace
}  // namespace Velmora
