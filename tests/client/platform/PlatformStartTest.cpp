// The platform's services in the real scene: their start, what they send by themselves, and the notifications.
#include "services/notifications/NotificationManager.h"
#include "services/startup/FirebaseCore.h"
#include "tests/support/client/ClientTest.h"

namespace Velmora {
namespace {

using namespace testing;

// The three tasks by which the client hands the push token, the attribution id and an opened link
// to the server. The tests tell from their presence or absence what was sent.
constexpr const char* TokenTask = "logged/player/setnotificationtoken";
constexpr const char* AttributionTask = "logged/player/sendappsflyerdata";
constexpr const char* LinkTask = "logged/player/usedeeplink";

struct PlatformStartTest : ClientTest {
    // Goes through a server command instead of writing the player's data, so the client meets the
    // new amount as it would in play. It may be used only once the player is logged in, after
    // GoHome here.
    void SetEnergy(int amount) {
        Gameplay().ServerActions.ExecuteServerCommand(fmt::format("energy {}", amount));
        Settle();
    }
    std::vector<std::string> TasksWithin(double seconds) {
        StepSeconds(seconds);
        Settle();
        return TakeTasks();
    }
};

TEST_F(PlatformStartTest, OneStepAFrameAndTheGameGoesOnAfterTheLast) {
    std::vector<std::string> frames;
    // Twenty recorded frames end the loop too, so a start that stalls after its first step fails
    // in the comparison below and does not run on.
    while (frames.size() < 20 && !testing::Value(frames, Contains("finished;"))) {
        Step();
        std::string steps;
        // The prefix is seven characters with its space. Steps logged within one frame are joined,
        // so "firebase create;firebase dynamic links;" is one frame with two steps.
        for (const std::string& line : TakeLog())
            if (line.starts_with("[INIT] ")) steps += line.substr(7) + ";";
        // Frames before the first step are left out, but later ones are kept even without a step.
        // A gap in the middle would therefore show as an extra entry and break the exact list.
        if (!frames.empty() || !steps.empty()) frames.push_back(steps);
    }
    EXPECT_THAT(frames, ElementsAre("started;", "tessane analytics create;", "apps flyer create;",
                                    "game analytics create;", "store setup;", "firebase create;firebase dynamic links;",
                                    "firebase init;", "notifications init;", "notifications ask for token;",
                                    "facebook create;", "facebook init;", "tessane analytics init;", "finished;"));
    EXPECT_TRUE(StepUntilShown("PrivacyPolicy"));
}

TEST_F(PlatformStartTest, TheGameStartsWithoutTheOptionalServices) {
    // The settings lack the app id, which accounts for the single problem expected below, and the
    // scene takes away the initializers of the store and the notifications. Both must be written
    // before StartAgain, which reads them anew.
    _content.Write("Tessane/AppsFlyerSettings.json", "{}");
    _content.Write("Scene.json", R"({"use": "GameScene", "children": [{"name": "Services", "children": [
        {"name": "AnalyticsInitializer",
         "AnalyticsInitializer": {"_storeInitializer": null, "_notificationsInitializer": null}}]}]})");
    // The platform does have a token and an id to give, so their absence from the tasks comes from
    // the services that are not there.
    SetPlatform(R"({"PushToken": "push-secret", "AttributionId": "a-1"})");
    StartAgain();
    GoHome();
    EXPECT_THAT(Problems(), ElementsAre("AppsFlyer appId is missing"));
    EXPECT_THAT(TasksWithin(3), AllOf(Not(Contains(TokenTask)), Not(Contains(AttributionTask))));
}

TEST_F(PlatformStartTest, TokenIdAndLinkReachTheServerOnce) {
    SetPlatform(R"({"PushToken": "push-secret", "AttributionId": "a-1", "DynamicLink": "https://gift.example/1",
                    "OpenedByNotification": "Your energy is full"})");
    // The server refuses the token at first. The wait for a second request below proves that a
    // refusal makes the client try again.
    Answer(TokenTask, R"({"ysmg": "not now"})");
    PlayAsGuest();
    // Counts without taking the requests away, so TakeRequests below still finds those sent during
    // the login.
    const auto tokensSent = [this] {
        return std::ranges::count(_server.Requests(), TokenTask, &Server::ReceivedRequest::Task);
    };
    ASSERT_TRUE(StepUntil([&] { return tokensSent() >= 2; }));
    Answer(TokenTask, "");
    ASSERT_TRUE(StepUntilShown("Panels/Main"));
    StepSeconds(2);
    Settle();
    // The token was refused at least once and so appears twice or more, while the id and the link
    // went through at the first try and must appear once.
    EXPECT_THAT(TakeRequests(), AllOf(Contains(HasSubstr("push-secret")).Times(Ge(2)),
                                      Contains(HasSubstr(R"("appsflyer_id":"a-1")")).Times(1),
                                      Contains(HasSubstr(R"("applaunch":"notification")")),
                                      Contains(HasSubstr("https://gift.example/1")).Times(1)));
    // The link's gift goes on top of a full store of energy: the limit does not cut off the 25.
    EXPECT_EQ(Data().Player.Energy.Value, Data().Setup.EnergyLimit.Value + 25);
    EXPECT_TRUE(IsShown("RewardsPopup"));
    EXPECT_THAT(Log(), Not(Contains(HasSubstr("push-secret"))));

    Core().GetService<FirebaseCore>()->Backend.DynamicLinkReceived("");
    // Restart keeps the program running, so what was sent in this run is not sent again.
    // StartAgain below begins a new run: the token and the link go out once more, the attribution
    // id does not.
    Game().Restart();
    EXPECT_THAT(TasksWithin(4), Each(Not(AnyOf(TokenTask, AttributionTask, LinkTask))));

    StartAgain();
    GoHome();
    EXPECT_THAT(TasksWithin(3),
                AllOf(Contains(TokenTask).Times(1), Not(Contains(AttributionTask)), Contains(LinkTask)));
    EXPECT_TRUE(Data().DeepLinkStatus.IsUsed());
}

TEST_F(PlatformStartTest, ALinkThatIsLostWithTheConnectionIsSentAgain) {
    GoHome();
    // The order matters: the server must have received the link and kept silent before the
    // connection drops. Otherwise the answer could arrive and there would be nothing to send
    // again.
    Control("silence on");
    Core().GetService<FirebaseCore>()->Backend.DynamicLinkReceived("https://gift.example/1");
    ASSERT_TRUE(StepUntil([this] { return _server.Requests().back().Task == LinkTask; }));
    Control("silence off");
    Control("drop");

    EXPECT_TRUE(StepUntilShown("RewardsPopup"));
    // Exactly 25 above the limit: the link went out twice, yet its gift counts once.
    EXPECT_EQ(Data().Player.Energy.Value, Data().Setup.EnergyLimit.Value + 25);
}

TEST_F(PlatformStartTest, ThePhoneTellsOfFullEnergyUnlessItWasFilledBefore) {
    // Two different moments: the game handing the notification to the phone, and the phone showing
    // it when its time has come.
    const auto handedOver = Contains(StartsWith("[NOTIFICATIONS] send notification:"));
    const auto shown = Contains(StartsWith("[PHONE_NOTIFICATION] Your energy is full: "));
    // Two units of energy are missing, so two renewal intervals and two seconds lead just past the
    // full store. The first TakeLog throws away older lines, so only what follows the leap is
    // returned.
    const auto logAfterLeap = [this] {
        _clock->Advance(Data().Setup.EnergyRenewIntervalSeconds.Value * 2 + 2);
        TakeLog();
        StepSeconds(1.1);
        return TakeLog();
    };
    GoHome();
    const int limit = static_cast<int>(Data().Setup.EnergyLimit.Value);
    const auto& scheduler = *Core().GetService<NotificationManager>();
    LocalData().ScheduledNotifications.Set(Json::FromText<LocalDataManager::Notifications>(
        R"([{"Type": "dateless"}, {"FireDate": "2999-01-01"}, {"Type": "other", "FireDate": "2999-01-01"}])"));

    SetEnergy(limit - 2);
    EXPECT_TRUE(scheduler.HasScheduledNotification("energy_full"));
    EXPECT_THAT(TakeLog(), Not(handedOver));
    // Losing the focus hands the notification over at the next step, without the second of waiting
    // that applies while the game is in front.
    _application->SetFocus(false);
    Step();
    EXPECT_THAT(TakeLog(), handedOver.Times(1));
    // Three entries were stored above and energy_full was scheduled after them, yet two remain, so
    // incomplete entries do not pile up.
    EXPECT_THAT(*LocalData().ScheduledNotifications.Get(), SizeIs(2));
    EXPECT_THAT(logAfterLeap(), shown.Times(1));

    LocalData().ScheduledNotifications.Set({});
    // The wait starts anew: 1.2 seconds after the first change only 0.6 have passed since the
    // second, so nothing is handed over. Another 0.5 makes 1.1, and one notification goes out for
    // both changes.
    SetEnergy(limit - 2);
    StepSeconds(0.6);
    SetEnergy(limit - 2);
    StepSeconds(0.6);
    EXPECT_THAT(TakeLog(), Not(handedOver)) << "each change begins the second anew";
    StepSeconds(0.5);
    EXPECT_THAT(TakeLog(), handedOver.Times(1));
    // Reaching the limit withdraws what was handed over just before, so the same leap in time now
    // shows nothing.
    SetEnergy(limit);
    StepSeconds(1.1);
    EXPECT_THAT(logAfterLeap(), Not(shown));
}

}  // namespace
}  // namespace Velmora
