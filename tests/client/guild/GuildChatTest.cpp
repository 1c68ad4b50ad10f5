#include "client/battle/line/BattlePanel.h"
#include "client/guild/chat/ChatSearchGuildMemberPanel.h"
#include "client/guild/chat/ChatSlot.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/players/MessageFormatter.h"
#include "engine/canvas/Window.h"
#include "engine/input/InputField.h"
#include "engine/input/SystemInput.h"
#include "engine/platform/Device.h"
#include "engine/text/Label.h"
#include "tests/support/client/ShellTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not, testing::Pair;

Server::WorldSettings QuietWorld() {
    Server::WorldSettings world = Server::LoadWorldSettings();
    world.Figures.at("ChatSeconds") = 1'000'000;
    return world;
}

class GuildChatTest : public ShellTest {
protected:
    explicit GuildChatTest(std::string product = "velmora") : ShellTest(std::move(product), QuietWorld()) {}

    void GoHomeWithABrowser() {
        GoHome();
        Application::Current().OpenUrl = [this](const std::string& address) {
            _opened.push_back(address);
            return true;
        };
    }

    void OpenChat() {
        Tap("ChatPreview");
        ASSERT_TRUE(StepUntilShown("GuildChat"));
        StepSeconds(0.5);
    }

    void CloseChat() {
        Tap("GuildChat/CloseButton");
        StepSeconds(0.5);
    }

    void TapAndWait(std::string_view path) {
        Tap(path);
        Settle();
        StepFrames(3);
    }

    void Hear(std::string_view fields) {
        Fill(fmt::format(R"({{"chat": {{"_{}{:09}": {{{}}}}}}})", GameServices::GetCurrentTimestamp(), ++_heard,
                         fields));
        StepFrames(2);
    }

    void Write(const std::string& text) {
        Tap("ChatField");
        StepFrames(2);
        Type(text);
    }

    // A letter in each frame. An "@" opens the list of members.
    void WriteFast(const std::string& text) {
        Write("");
        for (const char letter : text) {
            Type({letter});
            EXPECT_TRUE(IsSystemTextInputOn()) << "the next letter would be lost";
        }
        ASSERT_TRUE(StepUntilShown("ChatSearchGuildMember"));
        StepSeconds(0.5);
    }

    std::vector<Ref<ChatSlot>> Rows() { return Find("Page/Rows")->GetAll<ChatSlot>(); }
    SceneObject& InLastRow(std::string_view name) { return *Rows().back()->Object().Find(name); }
    std::string LastSaid() { return InLastRow("Said").Get<Label>()->Text(); }
    std::string Typed() { return Find("ChatField")->Get<InputField>()->Text(); }
    void TapFirstLetter(const SceneObject& label) {
        Tap(label.ToWorld(label.Get<Label>()->TextOrigin() + Vector2{8, -14}));
    }

    void PullDown() {
        TurnWheel({0, 0}, {0, 1000});
        Press({-60, 200});
        MovePointer({-60, -100}, 10);
        StepSeconds(0.2);
        Release();
    }

    std::vector<std::string> _opened;
    int _heard = 0;
};

struct GuildChatStory : GuildChatTest, testing::WithParamInterface<const char*> {
    GuildChatStory() : GuildChatTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Products, GuildChatStory, testing::Values("velmora", "kestrow"));

TEST_P(GuildChatStory, Talk) {
    GoHomeWithABrowser();
    EXPECT_TRUE(IsShown("ChatPreview/HasNew/Dot"));  // the opponents' tabs
    EXPECT_FALSE(IsShown("ChatPreview/Unread"));
    TakeTasks();
    OpenChat();
    EXPECT_THAT(TakeTasks(), Not(Contains("logged/guild/getchat")));
    for (const char* tab : {"FirstTab/TabButton", "SecondTab/TabButton"}) TapAndWait(tab);
    EXPECT_TRUE(IsShown("Page/Welcome"));
    TakePictures(_product + "-chat-empty");
    TapAndWait("OwnTab/TabButton");
    CloseChat();

    Hear(R"("p": 102, "msg": "Anybody there?")");
    Hear(R"("p": 103, "msg": "See you on line five, @Rowan")");
    EXPECT_EQ(TextOf("ChatPreview/Sender"), MemberName(103));
    EXPECT_EQ(TextOf("ChatPreview/Unread"), "2");
    TakePictures(_product + "-chat-preview");
    OpenChat();
    EXPECT_EQ(Find("NewMessages")->SiblingIndex() + 1, Rows().at(20)->Object().SiblingIndex());
    TakePictures(_product + "-chat");
    TapAndWait("SayHello");
    EXPECT_FALSE(IsShown("SayHello"));
    EXPECT_EQ(Rows().back()->Entry->SenderId.Value, Data().Player.Id.Value);
    EXPECT_EQ(Find("NewMessages")->SiblingIndex() + 1, Rows().at(20)->Object().SiblingIndex())
        << "still the same are new";

    WriteFast("Meet me @ home");
    EXPECT_TRUE(IsShown("ChatSearchGuildMember/Nobody"));
    TakePictures(_product + "-chat-mention-nobody");
    Tap("ChatSearchGuildMember/CloseButton");
    StepSeconds(0.5);
    EXPECT_EQ(Typed(), "Meet me @ home");
    PressKey(Key::Home);
    Type("@");
    Type(MemberName(102).substr(0, 3));
    ASSERT_TRUE(StepUntilShown("ChatSearchGuildMember"));
    StepSeconds(0.5);
    Tap("Letters/Member");
    StepSeconds(0.5);
    Type("and ");
    EXPECT_EQ(Typed(), "@" + MemberName(102) + " and Meet me @ home");
    Find("ChatField")->Get<InputField>()->SetText("");

    WriteFast("Hi @" + MemberName(102).substr(0, 3));
    TakePictures(_product + "-chat-mention");
    Tap("Letters/Member");
    StepSeconds(0.5);
    Type("<b>!");
    PressKey(Key::Enter);
    Settle();
    EXPECT_EQ(LastSaid(), fmt::format("Hi <b><color=#03688E>@{}</color></b> <lt>b>!", MemberName(102)));
    StepFrames(2);
    Type("https://guides.example/a");  // one goes on writing
    Answer("logged/guild/addchat", R"({"ysmg": "Not now."})");
    TapAndWait("Send");
    EXPECT_EQ(Typed(), "https://guides.example/a");
    Answer("logged/guild/addchat", "");
    Control("mute logged/guild/addchat");
    TakeTasks();
    Tap("Send");
    ASSERT_TRUE(WaitUntil([&] { return std::ranges::count(TakeTasks(), "logged/guild/addchat") > 0; }));
    Control("drop");
    ASSERT_TRUE(WaitUntil([&] { return std::ranges::count(TakeTasks(), "logged/guild/getchat") > 0; }));
    Settle();
    StepSeconds(1);
    EXPECT_EQ(Typed(), "") << "it has arrived, and would be said twice";
    TapFirstLetter(InLastRow("Said"));
    EXPECT_THAT(_opened, ElementsAre("https://guides.example/a"));

    Answer("logged/guild/getchat", R"({"ysmg": "Not now."})");
    PullDown();
    StepSeconds(1);  // the list springs back
    Settle();
    EXPECT_FALSE(IsShown("Updating"));
    Answer("logged/guild/getchat", "");

    const std::size_t shown = Rows().size();
    const Ref<ChatSlot> first = Rows().front();
    const ChatMessage beingRead = first->Entry;
    PullDown();
    float height = 0;
    ASSERT_TRUE(StepUntil([&] {
        if (Rows().size() == shown) height = first->Object().WorldPosition().Y;
        return Rows().size() > shown;
    }));
    StepSeconds(0.5);
    EXPECT_EQ(Rows().size(), shown + 20);
    EXPECT_EQ(first->Entry, beingRead);
    EXPECT_EQ(Rows().at(20), first);
    EXPECT_NEAR(first->Object().WorldPosition().Y, height, 20);
    Hear(R"("p": 102, "msg": "One more")");
    EXPECT_NEAR(first->Object().WorldPosition().Y, height, 20);
    const std::size_t beforeTheRest = Rows().size();
    PullDown();
    ASSERT_TRUE(StepUntil([&] { return Rows().size() > beforeTheRest; }));
    StepSeconds(0.5);
    PullDown();
    EXPECT_TRUE(StepUntilShown("NoMore"));  // until the next redraw

    CloseChat();
    EXPECT_FALSE(IsShown("ChatPreview/Unread"));
}

TEST_P(GuildChatStory, EveryLookOfARow) {
    GoHomeWithABrowser();
    LocalData().SaidMyChatHello.Set(true);
    OpenChat();
    Fill(R"({"chat": {"_none": {"p": 101, "t": 3, "msg": "101,"}}})");
    EXPECT_EQ(Rows().front()->Object().Find("Age")->Get<Label>()->Text(), "");
    TurnWheel({0, 0}, {0, -1000});

    Hear(R"("p": 102, "msg": "<link=\"file:///etc/passwd\">photo</link>")");
    TapFirstLetter(InLastRow("Said"));
    EXPECT_THAT(_opened, IsEmpty());
    TurnWheel({0, 0}, {0, 1});
    StepFrames(2);
    EXPECT_FALSE(IsShown("Copy"));
    TurnWheel({0, 0}, {0, -1000});
    TapFirstLetter(InLastRow("Said"));
    EXPECT_TRUE(IsShown("Copy"));
    Tap(InLastRow("Translate"));
    StepFrames(2);
    EXPECT_FALSE(IsShown("Copy"));
    TapFirstLetter(InLastRow("Said"));
    TapAndWait("Copy");
    EXPECT_EQ(Application::Current().Clipboard(), "<link=\"file:///etc/passwd\">photo</link>");
    Press(Find("ChatField")->WorldPosition());
    StepSeconds(1);
    Release();
    TapAndWait("Paste");
    EXPECT_EQ(Typed(), Application::Current().Clipboard());
    TapAndWait("Send");

    Hear(R"("p": 104, "t": 1, "msg": "{{T_CHAT_HELLO_1}}")");
    Hear(R"("p": 101, "t": 2, "msg": "All hands to the last line!")");
    Hear(R"("p": 102, "t": 5, "msg": "You heard him.")");
    Hear(R"("p": 105, "t": 4, "msg": "101,2,2,Brannoc,20")");
    Hear(R"("p": 103, "t": 3, "msg": "101,3,,20")");
    EXPECT_THAT(InLastRow("Info").Get<Label>()->Text(), HasSubstr("IV"));
    TakePictures(_product + "-chat-looks");

    const std::string young = InLastRow("Age").Get<Label>()->Text();
    _clock->Advance(62);
    StepFrames(2);
    EXPECT_NE(InLastRow("Age").Get<Label>()->Text(), young);

    Fill(R"({"battle_log": {"8": {"typ": "tournament", "guild1": 10, "guild2": 40}}})");
    Hear(R"("p": 103, "t": 3, "msg": "8,0,,40")");
    Tap(InLastRow("GoTo"));
    ASSERT_TRUE(StepUntilShown("TournamentBattle"));
    EXPECT_EQ(PanelsManager::GetShowedPanel<BattleBasePanel>(PanelType::TournamentBattle)->BattleId, 8);
    Problems();  // the server does not know that battle
}

TEST_F(GuildChatTest, AfterALostConnectionOnlyWhatFollowsOnIsKept) {
    GoHome();
    OpenChat();
    ASSERT_EQ(Rows().size(), 20u);
    Control("drop");
    ASSERT_TRUE(WaitUntil([&] { return std::ranges::count(TakeTasks(), "logged/guild/getchat") > 0; }));
    Settle();
    StepFrames(2);
    EXPECT_EQ(Rows().size(), 20u) << "nobody has written meanwhile";

    Answer("logged/player/init", R"({"chat": {"_1900000000000000000": {"p": 102, "msg": "Where have you been?"}}})");
    Answer("logged/guild/getchat", "{}");
    Control("drop");
    EXPECT_TRUE(WaitUntil([&] { return Rows().size() == 1; })) << "the others come by pulling, with those between";
}

TEST_F(GuildChatTest, FiveConversationsKeepTheirOwnMarks) {
    GoHome();
    Answer("logged/battle/getbattlesinfo");
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    const auto pushBattles = [&](std::int64_t end) {
        Fill(fmt::format(R"({{"battle_log": {{"7": {{"typ": "event", "livets": {0}, "endts": {1}}},
            "8": {{"typ": "tournament", "guild1": 10, "guild2": 40, "livets": {0}, "linescnt": 1, "linesec": 100}}}}}})",
                         end - 100, end));
        StepFrames(3);
    };
    LocalData().SeenEventChatWelcome.Set({6});
    LocalData().SaidEventChatHello.Set({{6, true}});
    pushBattles(now + 500);
    Hear(R"("p": 102, "be": 7, "msg": "At the boss")");
    Hear(R"("p": 103, "g2": 40, "it": true, "t": 3, "msg": "8,0,,40")");
    EXPECT_THAT(LocalData().SeenEventChatWelcome.Get(), IsEmpty());
    OpenChat();
    EXPECT_THAT(LocalData().SaidEventChatHello.Get(), IsEmpty());

    for (const std::string tab : {"FirstTab", "SecondTab", "TournamentTab", "EventTab"}) {
        EXPECT_TRUE(IsShown(tab + "/Badges/New")) << tab;
        TapAndWait(tab + "/TabButton");
        EXPECT_FALSE(IsShown(tab + "/Badges/New")) << tab;
        EXPECT_TRUE(IsShown(tab + "/SayHello")) << tab;
    }
    EXPECT_FALSE(IsShown("EventTab/Unread")) << "they are being read";
    Hear(R"("p": 104, "msg": "At home")");
    EXPECT_EQ(TextOf("OwnTab/Unread"), "1");
    TapAndWait("SayHello");
    EXPECT_EQ(Rows().back()->Entry->EventId.Value, 7);
    EXPECT_THAT(LocalData().SaidEventChatHello.Get(), ElementsAre(Pair(7, true)));
    CloseChat();
    EXPECT_EQ(TextOf("ChatPreview/Sender"), Data().Guilds.FindGuildMember(Data().Player.Id.Value)->Name());
    EXPECT_EQ(TextOf("ChatPreview/Unread"), "1");

    OpenChat();
    EXPECT_TRUE(IsShown("EventTab/Page"));
    EXPECT_EQ(TextOf("OwnTab/Unread"), "1");
    TapAndWait("TournamentTab/TabButton");
    pushBattles(now - 4000);
    EXPECT_TRUE(IsShown("OwnTab/Page"));

    TapAndWait("SecondTab/TabButton");
    Data().BattleLog.Clear();
    pushBattles(now - 4000);
    EXPECT_TRUE(IsShown("SecondTab/Empty"));
    TakeTasks();
    Write("For them");
    TapAndWait("Send");
    EXPECT_THAT(TakeTasks(), Not(Contains("logged/guild/addchat")));
    CloseChat();
    EXPECT_EQ(TextOf("ChatPreview/Said"), "At home");
    OpenChat();
    EXPECT_TRUE(IsShown("OwnTab/Page"));
}

TEST_F(GuildChatTest, WhatIsTypedGoesToTheShownGuildWhenABattleEnds) {
    GoHome();
    Answer("logged/battle/getbattlesinfo");
    Data().BattleLog.Clear();
    const auto push = [this](int id, int guild, int start) {
        Fill(fmt::format(R"({{"battle_log": {{"{}": {{"guild1": 10, "guild2": {}, "livets": {}, "linescnt": 1,
                                                      "linesec": 1000}}}}}})",
                         id, guild, GameServices::GetCurrentTimestamp() + start));
        StepFrames(3);
    };
    push(7, 20, -900);
    push(8, 30, -500);
    OpenChat();
    TapAndWait("SecondTab/TabButton");
    Write("Good luck");
    push(7, 20, -1000);
    EXPECT_TRUE(IsShown("FirstTab/Page"));
    TakeRequests();
    TapAndWait("Send");
    EXPECT_THAT(TakeRequests(), Contains(HasSubstr(R"("guild2_id":30)")));

    Write("Well fought");
    push(9, 40, -10);
    push(10, 50, -5);
    push(8, 30, -1000);
    EXPECT_EQ(Typed(), "") << "it was for them";
}

TEST_F(GuildChatTest, ASharedLineLeadsToItsBattleAlsoFromAboveIt) {
    GoHome();
    for (const int line : {6, 7}) {
        TapWhenShown("ChatButton");
        ASSERT_TRUE(StepUntilShown("GuildChat"));
        StepSeconds(0.5);
        Hear(fmt::format(R"("p": 103, "t": 3, "msg": "101,{},,20")", line));
        TurnWheel({0, 0}, {0, -1000});
        Tap(InLastRow("GoTo"));
        StepSeconds(1);
        Settle();
        const auto battle = PanelsManager::GetShowedPanel<BattleBasePanel>(PanelType::Battle);
        ASSERT_TRUE(battle);
        EXPECT_EQ(battle->LineIndex, line);
        EXPECT_TRUE(battle->IsVisible());
        EXPECT_FALSE(IsShown("GuildChat"));
    }
    EXPECT_THAT(Problems(), testing::Each("cannot download avatar"));  // one opponent's picture is missing
}

TEST_F(GuildChatTest, ALineSharedInTheBattleLeadsBackAndAMadeUpOneDoesNoHarm) {
    GoHome();
    PanelsManager::Show(PanelType::Battle, BattlePanel::Config{.BattleId = 101, .Line = 6});
    TapWhenShown("LineHeader/Share");
    Settle();
    TapAndWait("BottomMenu/Home");
    const auto followLastRow = [&](const char* shared) {
        TapWhenShown("ChatButton");
        EXPECT_TRUE(StepUntilShown("GuildChat"));
        StepSeconds(0.5);
        if (shared) Hear(fmt::format(R"("p": 103, "t": 3, "msg": "{}")", shared));
        TurnWheel({0, 0}, {0, -1000});
        Tap(InLastRow("GoTo"));
        StepSeconds(1);
        Settle();
        const auto battle = PanelsManager::GetShowedPanel<BattleBasePanel>(PanelType::Battle);
        return battle ? std::pair<std::int64_t, int>(battle->BattleId, battle->LineIndex) : std::pair(0L, 0);
    };
    EXPECT_THAT(followLastRow(nullptr), Pair(101, 6));
    EXPECT_EQ(Data().Chat.Values().back()->GetLineShareInfoMessage().OtherGuildId, 40);
    EXPECT_THAT(followLastRow("101,2000000000,,20"), Pair(101, 3998));
    EXPECT_THAT(followLastRow("101,-7,,20"), Pair(101, -1));
    EXPECT_THAT(followLastRow("77777,"), Pair(77777, 0));
    Problems();  // no backdrop fits these
}

TEST_F(GuildChatTest, ANewNameIsSeenAtOnce) {
    GoHome();
    Gameplay().GuildActions.SendGuildChat("Hello", 0, std::nullopt, false);
    Settle();
    StepFrames(2);
    Gameplay().PlayerActions.ChangePlayerName("Aldwyn");
    Settle();
    StepFrames(2);
    EXPECT_EQ(TextOf("ChatPreview/Sender"), "Aldwyn");
    EXPECT_EQ(Data().Guilds.FindGuildMember(Data().Player.Id.Value)->Name(), "Aldwyn");
}

TEST_F(GuildChatTest, TheBottomMenuLeadsBackToTheScreenBelow) {
    GoHome();
    OpenChat();
    TapAndWait("BottomMenu/Home");
    StepSeconds(0.5);
    EXPECT_FALSE(IsShown("GuildChat"));

    for (const char* path : {"GuildButton", "Guild/Move", "ChatButton", "GuildButton"}) {
        TapWhenShown(path);
        StepSeconds(0.5);
    }
    EXPECT_TRUE(IsShown("Panels/Guild"));
    EXPECT_FALSE(IsShown("GuildChat") || IsShown("GuildSearch"));
}

TEST_F(GuildChatTest, ThePreviewOpensItsLinkAndCanBeHeldToTheOwnGuild) {
    GoHomeWithABrowser();
    Hear(R"("p": 102, "msg": "https://guides.example/b")");
    TapFirstLetter(*Find("ChatPreview/Said"));
    StepSeconds(0.5);
    EXPECT_THAT(_opened, ElementsAre("https://guides.example/b"));
    EXPECT_FALSE(IsShown("GuildChat"));

    Fill(R"({"static_gamesettings": {}})");
    Hear(R"("p": 102, "msg": "At home")");
    OpenChat();
    TapAndWait("FirstTab/TabButton");
    TapAndWait("FirstTab/SayHello");
    CloseChat();
    EXPECT_EQ(TextOf("ChatPreview/Said"), "At home");
    OpenChat();
    EXPECT_TRUE(IsShown("OwnTab/Page"));
}

TEST_F(GuildChatTest, TheMasterWritesToAllAndPinsIt) {
    GoHome();
    Gameplay().GuildActions.CreateGuild("Lantern Bearers", "", {}, 1, true);
    ASSERT_TRUE(StepUntil([&] { return Data().Player.GuildId.Value > 10 && IsShown("ChatButton"); }));
    Settle();
    StepSeconds(1);
    EXPECT_EQ(TextOf("ChatPreview/Silence"), "New opponents! Say hello.");
    TakePictures("chat-preview-new");
    PanelsManager::Show(PanelType::GuildChat, static_cast<int>(ChatTabType::Guild1Chat));
    ASSERT_TRUE(StepUntilShown("GuildChat"));
    StepSeconds(0.5);
    EXPECT_FALSE(IsShown("GuildMasterChatTips")) << "there is no horn to point at";
    Tap("OwnTab/TabButton");
    ASSERT_TRUE(StepUntilShown("GuildMasterChatTips"));
    TakePictures("chat-tips");
    TapAndWait("GuildMasterChatTips");
    StepSeconds(0.5);

    Write("Welcome to our guild!");
    Tap("ToAll");
    TapWhenShown("Confirm/Yes");
    ASSERT_TRUE(StepUntilShown("GuildMasterPinMessageTips"));
    TakePictures("chat-pin-tips");
    TapAndWait("GuildMasterPinMessageTips");
    StepSeconds(0.5);
    EXPECT_EQ(Rows().back()->Entry->Type.Value, ChatMessageType::GmAll);
    TapAndWait("Rows/Pin");
    EXPECT_FALSE(IsShown("Pinned/Message"));
    for (int i = 0; i < 10; ++i) Hear(R"("p": 102, "msg": "Thank you!")");
    EXPECT_TRUE(IsShown("Pinned/Message"));

    Write("Again");
    TapAndWait("ToAll");
    EXPECT_FALSE(IsShown("Confirm"));
    EXPECT_TRUE(IsShown("Cooldown"));
    TakePictures("chat-pinned");
    StepSeconds(3);
    EXPECT_FALSE(IsShown("Cooldown"));
    TapAndWait("Pinned/Message/Unpin");
    EXPECT_FALSE(IsShown("Pinned/Message"));

    CloseChat();
    OpenChat();
    EXPECT_FALSE(IsShown("GuildMasterChatTips"));

    const Conversations tabs = Conversations::Current();
    EXPECT_NE(tabs[ChatTabType::Guild1Chat], tabs[ChatTabType::Guild2Chat]);
    Hear(fmt::format(R"("p": 201, "g2": {}, "msg": "Boo")", *tabs[ChatTabType::Guild1Chat].OtherGuildId));
    EXPECT_EQ(tabs.UnreadCount(), 1);
}

TEST_F(GuildChatTest, TranslatesAndStaysAboveASoftKeyboard) {
    GoHome();
    OpenChat();
    Write("Powodzenia wszystkim!");
    TapAndWait("Send");
    const auto rows = Rows();
    const auto foreign =
        std::ranges::find(rows, "Powodzenia wszystkim!", [](auto& row) { return row->Entry->Message.Value; });
    ASSERT_NE(foreign, rows.end());
    (*foreign)->Translate();
    Settle();
    EXPECT_EQ(TextOf("Translated"), "Good luck, everyone!");

    Write("  ");
    TapAndWait("Send");
    EXPECT_EQ(Typed(), "  ");
    Device::Current().SoftKeyboardHeight = static_cast<int>(Window::Current().PixelSize().Y / 4);
    StepFrames(2);
    EXPECT_NEAR(Find("Talk")->Placement.OffsetMin().Y, 284 + 76, 1);
    Device::Current().SoftKeyboardHeight = 0;
    StepFrames(2);
    EXPECT_EQ(Find("Talk")->Placement.OffsetMin().Y, 190);
    Type("x");
    EXPECT_EQ(Typed(), "  x");
    TurnWheel({0, 0}, {0, (*foreign)->Object().WorldPosition().Y / 100});
    TakePictures("chat-translated");
}

struct ChatRulesTest : GameTest {
    ChatRulesTest() {
        Fill(R"({"guilds": {"10": {"members": {"1": {"name": "bo"}, "2": {"name": "Ann"}, "3": {"name": "Bea"},
                 "4": {"name": "Me"}, "-5": {"name": "Bot"}, "6": {"name": "őr<3"}, "7": {"name": "Ann of York"}}}}})");
    }
};

TEST_F(ChatRulesTest, FormatsMentionsAndAddresses) {
    const auto link = [](const std::string& address) {
        return fmt::format(R"(<link="{0}"><color=#000077><u>{0}</u></color></link>)", address);
    };
    const std::string endless = "http://" + std::string(100'000, 'a');
    const std::pair<std::string, std::string> cases[] = {
        {"@Ann@Zed and @Ann, @ann @", "<b><color=#03688E>@Ann</color></b>@Zed and @Ann, @ann @"},
        {"@őr<3", "<b><color=#03688E>@őr<lt>3</color></b>"},
        {"@Ann of York and @Ann of Yorkshire",
         "<b><color=#03688E>@Ann of York</color></b> and <b><color=#03688E>@Ann</color></b> of Yorkshire"},
        {"See https://a-b.example/bär?x=1&y=%20 now", "See " + link("https://a-b.example/bär?x=1&y=%20") + " now"},
        {"http://a.example:81/b.html#c. See https://b.example,too",
         link("http://a.example:81/b.html#c") + ". See " + link("https://b.example") + ",too"},
        {"http:// <link=\"file:///x\">", "http:// <lt>link=\"file:///x\">"},
        {endless, link(endless)},
        {"", ""}};
    for (const auto& [text, expected] : cases) EXPECT_EQ(MessageFormatter::FormatMessage(text, 10), expected);
}

TEST_F(ChatRulesTest, ThePickerGroupsTheOthersByLetter) {
    for (const auto& [filter, expected] :
         {std::pair("", "A: Ann Ann of York B: Bea bo Ő: őr<3 "), {"BO", "B: bo "}, {"Ő", "Ő: őr<3 "}, {"nn", ""}}) {
        std::string listed;
        for (const MembersByLetter& group : MembersToMention(Data().Guilds.GetGuild(10)->Members, 4, filter)) {
            listed += group.Letter + ": ";
            for (const MentionedMember& member : group.Members) listed += member->Name() + " ";
        }
        EXPECT_EQ(listed, expected);
    }
}

}  // namespace
}  // namespace Velmora
