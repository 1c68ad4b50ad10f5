/*
 * Checks which settings belong to a player and which to the device, and that both come back from
 * the storage file after a restart. Receive turns server JSON into events, LogInAs uses it to
 * switch players, and StartAgain replaces the storage and the manager so that values have to be
 * read back. Settings() looks up the current manager on each call; a reference kept across
 * StartAgain would dangle.
 */
#include "game/runtime/LocalDataManager.h"

#include "framework/core/files/FileStorage.h"
#include "framework/net/connection/GameState.h"
#include "game/model/Root.h"
#include "game/runtime/GameStates.h"
#include "tests/support/framework/EnvironmentVariable.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Velmora {
namespace {

using namespace testing;

// Only the beginning of the file name: the server type and the player's id follow, as in
// storage.dattimeshift42.
const std::string Path = "tessane/local_data/storage.dat";

// Storage must be declared first, because Settings is built on it and has to be destroyed before
// it.
struct Device {
    JsonFileLocalDataStorage Storage{*Services::Core(), "VL", "local_data/storage.dat"};
    LocalDataManager Settings{Services::Log(), Storage, Services::Core()->EventsHub};
};

class LocalDataManagerTest : public FrameworkTest {
protected:
    LocalDataManager& Settings() { return _device->Settings; }

    // The device is built from the core's services, so it goes before the core restarts and is
    // made anew afterwards.
    void StartAgain() {
        _device.reset();
        Restart();
        _device.emplace();
    }

    // As the connection does it: the document is read, then the changed members are announced.
    void Receive(const std::string& json) {
        const auto root = std::make_shared<Bridge::Root>();
        root->Update(json);
        // The pointer in the event points to the member but shares ownership of the whole root,
        // which therefore lives until the last event is delivered.
        for (const auto& changed : root->ChangedSince(0))
            Core().EventsHub.Rise(AnyEvent(changed.Type, std::shared_ptr<const void>(root, changed.Member)));
        Step();
    }

    // For 42 this gives player id 42, login id 42 and the token secret42, so a token tells whose
    // settings are loaded.
    void LogInAs(int player) {
        const std::string id = std::to_string(player);
        Receive(R"({"player": {"id": )" + id + R"(}, "login": {"id": )" + id + R"(, "token": "secret)" + id + "\"}}");
    }

    std::optional<Device> _device{std::in_place};
};

TEST_F(LocalDataManagerTest, EachPlayerGetsTheirOwnSettingsBackAndTheDeviceKeepsIts) {
    Settings().ServerType.Set("timeshift");
    LogInAs(42);
    // The server type was set before anyone had logged in, and that must not leave a file for
    // player 0.
    EXPECT_FALSE(Core().FileStorage.FileExists(Path + "timeshift0"));
    Settings().PreferredLanguage.Set("pl");
    Settings().SeenSkins.Set({3, 1});
    Settings().MaleLook.Set(LocalDataManager::SkinIds{43});

    LogInAs(7);  // before the file was written
    // Player 7 is already active here, so the pending changes of 42 must still go to the file of
    // 42.
    EXPECT_TRUE(StepUntil([this] { return Core().FileStorage.FileExists(Path + "timeshift42"); }));
    EXPECT_EQ(Settings().Token.Get(), "secret7");
    EXPECT_EQ(Settings().PlayerId.Get(), 7);
    EXPECT_THAT(Settings().SeenSkins.Get(), IsEmpty());
    EXPECT_EQ(Settings().MaleLook.Get(), std::nullopt);
    EXPECT_EQ(Settings().PreferredLanguage.Get(), "pl");
    Settings().PreferredLanguage.Set("de");
    Settings().PrivacyPolicyAccepted.Set(true);
    Settings().RollMultiplier.Set(2);

    LogInAs(42);
    EXPECT_THAT(Log(), Each(Not(HasSubstr("secret"))));
    // The first round reads the running manager, the second one rebuilt from the file. Player 7's
    // multiplier of 2 must not show here, while the language and the privacy consent set during
    // 7's session must, as they belong to the device.
    for (const char* when : {"at once", "at the next start"}) {
        SCOPED_TRACE(when);
        EXPECT_EQ(Settings().Token.Get(), "secret42");
        EXPECT_THAT(Settings().SeenSkins.Get(), ElementsAre(3, 1));
        EXPECT_THAT(Settings().MaleLook.Get(), testing::Optional(ElementsAre(43)));
        EXPECT_EQ(Settings().RollMultiplier.Get(), 0);
        EXPECT_EQ(Settings().ServerType.Get(), "timeshift");
        EXPECT_EQ(Settings().PreferredLanguage.Get(), "de");
        EXPECT_TRUE(Settings().PrivacyPolicyAccepted.Get());
        StartAgain();
    }

    LogInAs(7);
    EXPECT_EQ(Settings().RollMultiplier.Get(), 2);
}

TEST_F(LocalDataManagerTest, ALoginWithoutTokenOrIdChangesNothing) {
    LogInAs(42);
    Settings().RollMultiplier.Set(2);
    // No token, an empty token and no id. A switch to another player would show in the multiplier,
    // which would no longer be 2.
    for (const std::string login : {R"({"id": 7})", R"({"id": 7, "token": ""})", R"({"token": "other"})"}) {
        Receive(R"({"login": )" + login + "}");
        EXPECT_EQ(Settings().Token.Get(), "secret42") << login;
        EXPECT_EQ(Settings().RollMultiplier.Get(), 2) << login;
    }
}

TEST_F(LocalDataManagerTest, APlayerUpdateAnnouncesTheFormerDailyReloadAndKeepsAKnownId) {
    std::vector<std::int64_t> former;
    _owner.Listen<DailyReloadTimestampChangedEventData>(
        [&](const DailyReloadTimestampChangedEventData& event) { former.push_back(event.PreviousReloadTimestamp); });

    Receive(R"({"player": {"id": 42, "nj_ts": 100}})");
    Receive(R"({"player": {"id": 42, "nj_ts": 200}})");
    Receive(R"({"player": {"id": 0}})");

    // Each event carries the value from before the update: 0, then 100, then 200. The last update
    // has no nj_ts, which resets the timestamp to 0, while its id of 0 does not replace 42.
    EXPECT_THAT(former, ElementsAre(0, 100, 200));
    EXPECT_EQ(Settings().DailyReloadTimestamp.Get(), 0);
    EXPECT_EQ(Settings().PlayerId.Get(), 42);
}

TEST_F(LocalDataManagerTest, OnlyANewPlayerHasYetToGreetTheirGuild) {
    RiseGameState<GameStatePlayerLoggedIn>();
    Step();
    // Without a newly created player the greeting counts as said; only the creation makes it
    // outstanding.
    EXPECT_TRUE(Settings().SaidMyChatHello.Get());
    RiseGameState<GameStatePlayerCreated>();
    Step();
    EXPECT_FALSE(Settings().SaidMyChatHello.Get());
}

TEST_F(LocalDataManagerTest, ANewPlayerIsGreetedByTheNextSeasonNotByThatWhichRuns) {
    Receive(R"({"season": {"no": 4}})");
    EXPECT_EQ(Settings().SeasonInfoShown.Get(), 0) << "the player was there before, on another device";
    // Creation leaves a mark that must survive the restart. The first season received after it, 4,
    // is stored as shown; season 5 is not, so the value stays 4 and 5 can still be presented.
    RiseGameState<GameStatePlayerCreated>();
    Step();
    StartAgain();  // before the login
    Receive(R"({"season": {"no": 4}})");
    Receive(R"({"season": {"no": 5}})");
    EXPECT_EQ(Settings().SeasonInfoShown.Get(), 4);
}

TEST_F(LocalDataManagerTest, EverySetRaisesTheEventWithItsOwnValue) {
    std::vector<std::string> heard;
    _owner.Listen<SeenSkinsEventData>([&] { heard.push_back("seen"); });
    _owner.Listen<LocalizationChangedEvent>(
        [&](const LocalizationChangedEvent& event) { heard.push_back(event.Language); });

    Settings().SeenSkins.Set({1});
    // The same value again still raises an event, as no comparison with the former one is made.
    Settings().SeenSkins.Set({1});
    Settings().PreferredLanguage.Set("pl");
    Settings().PreferredLanguage.Set("de");
    Step();

    EXPECT_THAT(heard, ElementsAre("seen", "seen", "pl", "de"));
}

TEST_F(LocalDataManagerTest, ADeviceWithoutALanguageSpeaksEnglish) {
    // Fixes the locale for the whole test, so that the language of the machine running it has no
    // influence.
    const EnvironmentVariable none("LC_ALL", "C");
    for (const std::shared_ptr<ILocale>& locale : std::initializer_list<std::shared_ptr<ILocale>>{
             std::make_shared<AndroidLocale>(), std::make_shared<IOSLocale>()}) {
        Core().DeviceInfo.SetLocaleProvider(locale);
        EXPECT_EQ(LocalDataManager::GetDefaultLanguage(), "en");
    }
}

TEST_F(LocalDataManagerTest, ClearingThePlayerSparesTheDevice) {
    Core().DeviceInfo.SetLocaleProvider(std::make_shared<IOSLocale>());  // knows no language
    // Built again so that the manager starts out with the locale set above.
    _device.emplace();
    LogInAs(42);
    Settings().PreferredLanguage.Set("pl");

    Settings().ClearPlayer();
    EXPECT_EQ(Settings().Token.Get(), "");
    EXPECT_EQ(Settings().PreferredLanguage.Get(), "pl");

    LogInAs(42);
    // Unlike ClearPlayer, this also drops the device's language, which falls back to the default
    // en.
    Settings().ClearAll();
    EXPECT_EQ(Settings().Token.Get(), "");
    EXPECT_EQ(Settings().PreferredLanguage.Get(), "en");
}

TEST_F(LocalDataManagerTest, StoredEmojisCountOnlyWithEightSlots) {
    // Only the first and last slots hold a skin; the empty ones between are stored as null and
    // must keep their index.
    const EmojiSlots chosen{{{600, 0}, {{}, 1}, {{}, 2}, {{}, 3}, {{}, 4}, {{}, 5}, {{}, 6}, {601, 7}}};
    Settings().SelectedEmojis.Set(chosen);
    StartAgain();
    EXPECT_EQ(Settings().SelectedEmojis.Get(), chosen);
    EXPECT_THAT(_device->Storage.Load<std::string>("PLAYER__emoji_set", {}),
                StartsWith(R"([{"SkinId":600,"Index":0},{"SkinId":null,"Index":1},)"));

    // None, one too few and one too many. Each is replaced by the empty set and reported once,
    // under the key with the VL prefix that Device passes to its storage.
    for (const int count : {0, 7, 9}) {
        _device->Storage.Save("PLAYER__emoji_set", std::vector<EmojiSlotData>(count));
        StartAgain();
        EXPECT_EQ(Settings().SelectedEmojis.Get(), GenerateEmptySet()) << count;
        EXPECT_THAT(Problems(), ElementsAre(HasSubstr("cannot load setting VLPLAYER__emoji_set")));
    }
}

}  // namespace
}  // namespace Velmora
