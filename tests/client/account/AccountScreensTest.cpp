/*
 * Drives the settings, language, name, friends and account screens of both products by taps and
 * typing, and compares what is shown with the client's data and with the requests the local server
 * received. Late and lost answers are staged by silencing the server: a request then arrives but
 * stays open until the test pushes an answer with its id, or drops the connection. The silence has
 * to be lifted before steps that need the server's own answers.
 */
#include "client/hero/friends/FriendsPanel.h"
#include "client/hero/inbox/PlayerMessagePopup.h"
#include "client/hero/profile/HeroPreviewPanel.h"
#include "engine/input/InputField.h"
#include "framework/ui/audio/IAudioManager.h"
#include "tests/support/client/PlayerScreensTest.h"

namespace Velmora {

namespace {

using namespace testing;

struct AccountScreensTest : PlayerScreensTest {
    AccountScreensTest() {
        // Keeps the address instead of opening it, and reports success to the caller.
        _application->OpenUrl = [this](const std::string& address) {
            _opened.push_back(address);
            return true;
        };
    }
    std::vector<std::string> _opened;
};
IN_BOTH_PRODUCTS(AccountScreensTest);

TEST_P(AccountScreensTest, LinksMusicSupportAndLanguage) {
    Do("Links/Open");
    Pictures("home-links");
    Do("Drawer/Forum");
    Do("Main/Icons");  // between the icons
    // A closed drawer is told by its width, which goes down to 0.
    EXPECT_EQ(Find("Drawer")->WorldBounds().Size().X, 0);
    Do("Links/Open");
    PressKey(Key::Escape);
    Rest();
    EXPECT_EQ(Find("Drawer")->WorldBounds().Size().X, 0);
    // The drawer uses up the key, so no question comes up behind it.
    EXPECT_FALSE(IsShown("Confirm"));

    Open(PanelType::Settings);
    Do("Settings/Music/Switch");
    EXPECT_FALSE(Core().GetService<IAudioManager>()->MusicEnabled());
    EXPECT_TRUE(Core().GetService<IAudioManager>()->SoundsEffectsEnabled());
    Pictures("settings");
    Do("Settings/Support");
    EXPECT_THAT(_opened,
                ElementsAre(EndsWith("/forum"), AllOf(StartsWith("mailto:"), HasSubstr(Data().Player.Name.Value))));

    Do("Settings/Language");
    Pictures("language");
    TakeRequests();
    Do("LanguagePanel/English");
    // English is in use already, so choosing it asks the server for nothing.
    EXPECT_THAT(TakeTasks(), Not(Contains("unlogged/getclientstrings")));
    // French is chosen, and then English while the French texts are still on their way. When they
    // arrive late, the last choice has to stand.
    Control("silence on");
    Tap("LanguagePanel/French");
    Tap("LanguagePanel/English");
    const auto asked = [this] { return _server.Requests().back(); };
    ASSERT_TRUE(WaitUntil([&] { return asked().Task == "unlogged/getclientstrings"; }));
    Control("silence off");
    // Answers the swallowed request by its own id, after the choice has changed back.
    Control(fmt::format(R"(push {{"req_id": {}}})", asked().Id));
    Rest();
    EXPECT_TRUE(IsShown("English/Chosen") && !IsShown("French/Chosen"));
    EXPECT_EQ(TextOf("LanguagePanel/Title"), "Language");
    Do("LanguagePanel/French");
    EXPECT_EQ(TextOf("LanguagePanel/Title"), "Langue");
    EXPECT_TRUE(IsShown("French/Chosen"));
    Do("LanguagePanel/CloseButton");
    TakePicture(_product + "-settings-fr");
    Do("Settings/Account");
    TakePicture(_product + "-account-fr");
}

TEST_P(AccountScreensTest, OnlyTheLatestVerdictOnANameCounts) {
    Open(PanelType::ChangePlayerName);
    const std::string taken = MemberName(101);
    Write("ChangePlayerName/Input", taken);
    EXPECT_EQ(TextOf("ChangePlayerName/Error"), "This name is taken.");
    Pictures("name");

    // Both checks stay open until they are answered by hand. The first name is free too, but its
    // verdict must not bring the button, since the input has moved on to the second.
    Control("silence on");
    Type("a");
    Step();
    Type("b");
    for (const std::string& name : {taken + "a", taken + "ab"}) {
        // The closing quote is part of what is searched for, so the request for the name ending in
        // "ab" does not pass for the one ending in "a".
        ASSERT_TRUE(WaitUntil([&] { return _server.Requests().back().Document.find('"' + name + '"') != name.npos; }))
            << name;
        EXPECT_FALSE(IsShown("ChangePlayerName/Confirm")) << name;
        // An empty "checkname" is the verdict that the name is free.
        Control(fmt::format(R"(push {{"req_id": {}, "checkname": ""}})", _server.Requests().back().Id));
        StepFrames(2);
    }
    Control("silence off");
    Do("ChangePlayerName/Confirm");
    EXPECT_EQ(Data().Player.Name.Value, taken + "ab");
    EXPECT_FALSE(IsShown("ChangePlayerName"));
}

TEST_P(AccountScreensTest, ThePlayersOwnNameDoesNotCountAsTaken) {
    Open(PanelType::ChangePlayerName);
    Fill(R"({"player": {"name": ""}})");
    Write("ChangePlayerName/Input", "Rowena");
    Gameplay().PlayerActions.ChangePlayerName("Rowena");  // the prompt does not hear the answer
    Rest();
    EXPECT_TRUE(IsShown("ChangePlayerName"));
    // The input has to change for the name to be judged again, now that it belongs to this player.
    Type(" ");
    Rest();
    EXPECT_TRUE(IsShown("ChangePlayerName/Confirm")) << TextOf("ChangePlayerName/Error");
}

TEST_P(AccountScreensTest, NoScreenWaitsForAnAnswerThatWasLostWithTheConnection) {
    // Loses the answer to one request: the server receives it in silence, the connection drops,
    // and the client reconnects and refreshes its panels. What is asked has to send a request, or
    // the wait for it fails.
    const auto loseAnswer = [this](const std::function<void()>& ask) {
        const auto asked = _server.Requests().size();
        Control("silence on");
        ask();
        ASSERT_TRUE(WaitUntil([&] { return _server.Requests().size() > asked; }));
        Control("silence off");
        // Emptied before the drop, so that only the refresh that follows it can end the wait
        // below.
        TakeLog();
        Control("drop");
        ASSERT_TRUE(WaitUntil([this] { return testing::Value(Log(), Contains(HasSubstr("refreshing panel data"))); }));
        Rest();
        StepSeconds(1);
    };
    const auto loseTap = [&](const char* button) { loseAnswer([&] { Tap(button); }); };

    Open(PanelType::FriendCode);
    Write("FriendCode/Input", "1234567");
    loseTap("FriendCode/Send");
    EXPECT_TRUE(IsShown("FriendCode/Send"));
    Do("FriendCode/CloseButton");

    Open(PanelType::PlayerMessagePopup, PlayerMessagePopup::Config{Data().PlayerMessages.Get(1)});
    loseTap("PlayerMessagePopup/Claim");
    EXPECT_TRUE(IsShown("PlayerMessagePopup/Claim"));
    Do("PlayerMessagePopup/CloseButton");

    // Without the message to write first, the tap itself sends the invitation.
    Data().StaticGameSettings.InvitationMessageEnabled.Value = false;
    Open(PanelType::HeroPreview, HeroPreviewPanel::Config{201});
    loseTap("HeroPreview/Invite");
    EXPECT_TRUE(IsShown("HeroPreview/Invite"));
    Do("HeroPreview/CloseButton");

    // The profile is fetched once before, so the panel can show the guild's name although its own
    // request is lost.
    Gameplay().PlayerActions.GetPlayerProfile(501);
    Settle();
    loseAnswer([] { PanelsManager::Show(PanelType::HeroPreview, HeroPreviewPanel::Config{501}); });
    EXPECT_NE(TextOf("HeroPreview/GuildName"), "");
    Do("HeroPreview/CloseButton");

    loseTap("BottomMenu/GuildButton");
    Do("Guild/ToHistory");
    EXPECT_FALSE(IsShown("GuildAchivements/Waiting"));

    Open(PanelType::AccountManagement);
    loseTap("Facebook/Connect");
    EXPECT_FALSE(IsShown("AccountManagement/Spinner"));
    Do("AccountManagement/CloseButton");

    Do("BottomMenu/Friends");
    loseTap("FacebookConnectPanel/Connect");
    EXPECT_FALSE(IsShown("FacebookConnectPanel/Spinner"));
    Do("FacebookConnectPanel/Connect");
    ASSERT_TRUE(StepUntilShown("Track/Claim"));
    Rest();
    loseTap("Track/Claim");
    EXPECT_TRUE(IsShown("Track/Claim"));

    Open(PanelType::ChangePlayerName);
    Do("ChangePlayerName/Input");
    // Typing is enough to send a request here, as the name is checked while it is written.
    loseAnswer([this] { Type("Aldwyn"); });
    EXPECT_TRUE(IsShown("ChangePlayerName/Confirm"));

    Open(PanelType::LanguagePanel);
    loseTap("LanguagePanel/French");
    // The first answer was lost, so these texts can only have come from asking again.
    EXPECT_TRUE(Data().StaticClientStrings.Get("fr", "T_LETTER_SENDER"));
}

TEST_P(AccountScreensTest, NobodyLogsOutUnwarnedWhenAnotherHasTakenTheirAccount) {
    Open(PanelType::AccountManagement);
    Do("Facebook/Connect");
    ASSERT_TRUE(StepUntilShown("LogOut"));
    Data().Player.Platform.Set(0);  // so late that the screen does not know
    Do("LogOut");
    Pictures("log-out-warning");
    Do("Confirm/No");
    EXPECT_TRUE(IsShown("AccountManagement"));

    // The value set directly above has not reached the screen, which still shows the account as
    // connected. Only the same news from the server makes it follow.
    EXPECT_TRUE(IsShown("Facebook/Connected"));
    Fill(R"({"player": {"platform": 0}})");
    EXPECT_FALSE(IsShown("Facebook/Connected") || IsShown("AccountManagement/LogOut"));
}

TEST_P(AccountScreensTest, TheEditorSavesOnClosingAndTheNextPlayerInheritsNothing) {
    const std::string firstName = Data().Player.Name.Value;
    Open(PanelType::AccountManagement);
    Do("GamesService/Connect");
    ASSERT_TRUE(StepUntilShown("GamesService/Connected"));
    // With only the games service connected, the button is there while the setting is false and
    // gone while it is true. The panel is opened anew each time to take up the setting.
    for (const bool setting : {false, true}) {
        Do("AccountManagement/CloseButton");
        Data().StaticGameSettings.LogoutButtonEnabled.Value = setting;
        Open(PanelType::AccountManagement);
        EXPECT_EQ(IsShown("LogOut"), !setting);
    }
    Pictures("account");
    Do("Facebook/Connect");
    ASSERT_TRUE(StepUntilShown("LogOut"));
    // Gives the first player a list of friends, something the next one could wrongly inherit.
    FriendsPanel::GetFriends();

    Open(PanelType::EditPlayer);
    Pictures("edit-player");
    Do("EditPlayer/Upload");
    ASSERT_TRUE(WaitUntil([this] { return Data().Player.AvatarTimestamp.Value != 0; }));
    Write("EditPlayer/EditName", "x");
    Pictures("edit-player-typing");
    // With the new name refused, closing must neither shut the editor nor throw away what was
    // typed.
    Answer("logged/player/changename", R"({"ysmg": "This name is taken."})");
    Do("EditPlayer/CloseButton");
    EXPECT_EQ(TextOf("EditPlayer/Input"), firstName + "x") << "another one may be tried";
    // Takes the prepared refusal back, so that the next attempt reaches the server's usual answer.
    Answer("logged/player/changename", "");
    // Set without typing: closing has to save what stands in the field, however it came there.
    Find("EditPlayer/Input")->Get<InputField>()->SetText(firstName + "xy");
    Do("EditPlayer/CloseButton");
    EXPECT_EQ(Data().Player.Name.Value, firstName + "xy");
    EXPECT_FALSE(IsShown("EditPlayer"));

    LocalData().ShowPlayAsAGuestButton.Set(true);
    Do("LogOut");
    PlayAsGuest();
    TapWhenShown("Confirm/No");  // the games service stays with the first one
    ASSERT_TRUE(StepUntilShown("Main"));
    TakeGreetings();
    Rest();
    // Empties the list, so that the check below sees only what the next player's editor sends.
    TakeRequests();
    Open(PanelType::EditPlayer);
    EXPECT_THAT(TextOf("EditPlayer/PlayerName"), Not(StartsWith(firstName)));
    Do("EditPlayer/Ask");
    Pictures("edit-player-info");
    Do("EditPlayer/CloseButton");
    // Closing the editor with an untouched name sends no change.
    EXPECT_THAT(TakeTasks(), Not(Contains("logged/player/changename")));

    Do("BottomMenu/Friends");
    Do("FacebookConnectPanel/Connect");
    // The account is already linked to the first player, so connecting it brings a question before
    // the friends appear.
    TapWhenShown("Confirm/Yes");
    EXPECT_TRUE(StepUntilShown("FriendsPanel/Friend"));
}

}  // namespace

}  // namespace Velmora
