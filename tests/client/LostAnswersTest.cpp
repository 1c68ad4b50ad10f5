// What the player has asked for is done, and only the answer gets lost: each screen then does what it does after a yes.
// What has not reached the server stays as it was, and can be asked for again.
#include "client/guild/create/GuildCreatePanel.h"
#include "client/guild/search/GuildJoinPanel.h"
#include "client/guild/search/Joining.h"
#include "client/hero/inbox/PlayerMessagePopup.h"
#include "client/shell/KnownGuild.h"
#include "engine/input/InputField.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "game/runtime/GameEvents.h"
#include "tests/support/client/FindTagged.h"
#include "tests/support/client/PlayerScreensTest.h"

namespace Velmora {
namespace {

using namespace testing;

struct LostAnswersTest : PlayerScreensTest {
    using Step = std::function<void()>;
    struct Wish {
        const char* Task;
        Step Open;
        const char* Button;
        std::function<bool()> IsDone;
    };

    void NoteReturn() { _isBack = true; }
    void ComeBack() {
        _isBack = false;
        Listen<RefreshDataEventData>(&LostAnswersTest::NoteReturn);
        const bool wasPaused = std::exchange(_isPause, !_isPause);
        if (wasPaused) {
            Core().ApplicationController.NotifyApplicationPaused(true);
            _clock->Advance(3);
            Core().ApplicationController.NotifyApplicationPaused(false);
            EXPECT_TRUE(StepUntilShown("ReloadCover", 0.5)) << "or the player would tap it again";
        } else {
            Control("drop");
        }
        ASSERT_TRUE(WaitUntil([this] { return _isBack || IsShown("Panels/Loading"); }));
        ASSERT_TRUE(StepUntil([this] { return !IsShown("ReloadCover"); }));
    }
    void LoseRequest(std::string_view button) {
        const std::size_t asked = _server.Requests().size();
        Control("silence on");
        Tap(button);
        ASSERT_TRUE(WaitUntil([&] { return _server.Requests().size() > asked; }));
        Control("silence off");
        ComeBack();
    }
    void LoseAnswer(std::string_view task, std::string_view button) {
        Control(fmt::format("mute {}", task));
        Tap(button);
        ASSERT_TRUE(WaitUntil([&] { return _server.Requests().back().Task == task; }));
        ComeBack();
    }
    void Check(const std::vector<Wish>& wishes) {
        Listen<ErrorEventData>([](const ErrorEventData& refusal) { ADD_FAILURE() << refusal.Message; });
        for (const Wish& wish : wishes) {
            SCOPED_TRACE(wish.Task);
            ASSERT_NO_FATAL_FAILURE(wish.Open());
            ASSERT_NO_FATAL_FAILURE(LoseRequest(wish.Button));
            Rest();
            EXPECT_FALSE(wish.IsDone());
            ASSERT_TRUE(IsShown(wish.Button));
            TakeRequests();
            ASSERT_NO_FATAL_FAILURE(LoseAnswer(wish.Task, wish.Button));
            EXPECT_TRUE(StepUntil(wish.IsDone, 3));
            EXPECT_THAT(Requests(wish.Task), SizeIs(1));
            _isPause = !_isPause;
        }
    }
    std::function<bool()> Gone(const char* screen) {
        return [=, this] { return !IsShown(screen); };
    }

    bool _isPause = false;  // the ways to lose an answer take turns
    bool _isBack = false;
};
INSTANTIATE_TEST_SUITE_P(, LostAnswersTest, Values("velmora"));

TEST_P(LostAnswersTest, EachScreenFindsOutWhatTheServerHasDone) {
    Gameplay().ServerActions.ExecuteServerCommand("setgems 200");
    Rest();
    std::int64_t gems = 0;
    const std::size_t gifts = Data().Gifts.GetGifts().size();
    Check({
        {"logged/player/changename", [this] { Open(PanelType::EditPlayer), Write("EditPlayer/EditName", "x"); },
         "EditPlayer/CloseButton", Gone("EditPlayer")},
        {"logged/player/changename",
         [this] { Open(PanelType::ChangePlayerName), Write("ChangePlayerName/Input", "Rowena "); },
         "ChangePlayerName/Confirm", Gone("ChangePlayerName")},
        {"logged/messages/collect",
         [this] { Open(PanelType::PlayerMessagePopup, PlayerMessagePopup::Config{Data().PlayerMessages.Get(1)}); },
         "PlayerMessagePopup/Claim", Gone("PlayerMessagePopup")},
        {"logged/player/addrate", [this] { Open(PanelType::RateUsPopup); }, "RateUsPopup/Great", Gone("RateUsPopup")},
        {"logged/player/userfriendcode", [this] { Open(PanelType::FriendCode), Write("FriendCode/Input", "1234567"); },
         "FriendCode/Send", [this] { return Find("FriendCode/Input")->Get<InputField>()->Text().empty(); }},
        {"logged/guild/applicationcreate",
         [this] {
             Do("FriendCode/CloseButton");
             Gameplay().GuildActions.GetGuildInfo(110);
             Rest();
             BeginApplication(110);
             Rest();
         },
         "GuildApplicationMessage/Send", Gone("GuildApplicationMessage")},
        {"logged/player/shopbuy",
         [&, this] {
             Do("TopMenu/Energy");
             ScrollTo("EnergySlot/Buy");
             gems = Data().Player.Gems.Value;
         },
         "EnergySlot/Buy", [&, this] { return Data().Player.Gems.Value < gems; }},
        {"logged/offer/freeverify", [this] { ScrollTo("FreeGemsSlot/Buy"); }, "FreeGemsSlot/Buy",
         Gone("FreeGemsSlot/Buy")},
        {"logged/player/collectgift", [this] { Open(PanelType::Gifts), ScrollTo("Gift/Collect"); }, "Gift/Collect",
         [=, this] { return Data().Gifts.GetGifts().size() < gifts; }},
        {"logged/player/mountskin",
         [this] {
             Open(PanelType::HeroEdit), Press("MountTab");
             Tap(*FindTagged("hero_cosmetic_601").at(1));
             Rest();
         },
         "MountStats/Activate", Gone("MountStats/Activate")},
    });
}

TEST_P(LostAnswersTest, WhatWasSharedIsFoundInTheChat) {
    const auto lose = [this](const Step& share) {
        Control("mute logged/guild/addchat");
        TakeTasks();
        share();
        ASSERT_TRUE(WaitUntil([this] { return !Requests("addchat").empty(); }));
        ComeBack();
    };
    lose([this] { Gameplay().GuildActions.ShareCritAttack(101, 40, 3, "Brand", 2, Verdict()); });
    lose([this] { Gameplay().GuildActions.ShareBattleLine(101, 40, 3, Verdict()); });
    EXPECT_THAT(_verdicts, ElementsAre(true, true));
}

TEST_P(LostAnswersTest, AGuildIsPaidForOnceAndTheJoinedOneIsThePlayersOwn) {
    const auto expectRestartInto = [this](const std::string& guild) {
        ASSERT_TRUE(StepUntilShown("Panels/Loading"));
        GoHome();
        EXPECT_EQ(OwnGuild()->Name.Value, guild);
    };
    Open(PanelType::GuildJoin, GuildJoinPanel::Config{.GuildId = 20});
    LoseAnswer("logged/guild/join", "GuildJoin/Join");
    ASSERT_NO_FATAL_FAILURE(expectRestartInto(GuildName(20)));

    Gameplay().ServerActions.ExecuteServerCommand("setgems 200");
    Open(PanelType::GuildBannerCreate);
    Do("GuildBannerCreate/Done");
    Write("NameInput", "Larks ");  // as a phone's keyboard ends a word
    LoseAnswer("logged/guild/takeover", "GuildCreate/Submit");
    ASSERT_NO_FATAL_FAILURE(expectRestartInto("Larks"));
    EXPECT_EQ(Data().Player.Gems.Value, 150);

    Check({{"logged/guild/edit",
            [this] {
                Open(PanelType::GuildEdit, GuildCreatePanel::Config{.IsEditMode = true});
                Write("DescriptionInput", "We sing at dawn. ");
            },
            "GuildEdit/Submit", Gone("GuildEdit")},
           {"logged/guild/applicationhandle",
            [this] {
                _clock->Advance(31);
                _server.CatchUp();  // somebody applies
                ASSERT_TRUE(WaitUntil([this] { return !Data().GuildApplicationList.Empty(); }));
                Open(PanelType::GuildApplications);
            },
            "GuildApplications/Accept", Gone("GuildApplications/Accept")}});
}

TEST_P(LostAnswersTest, ASilentServerMeansANewStartAndNothingIsAskedTwice) {
    Open(PanelType::ChangePlayerName);
    Write("ChangePlayerName/Input", "Rowena");
    Control("mute logged/player/changename");
    Tap("ChangePlayerName/Confirm");
    ASSERT_TRUE(StepUntilShown("Panels/Loading", 15));
    GoHome();
    EXPECT_EQ(Data().Player.Name.Value, "Rowena");
    EXPECT_THAT(Requests("changename"), SizeIs(1));
    EXPECT_FALSE(Gameplay().IsAnyoneWaiting() || IsShown("ReloadCover"));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("waiting too long for response")));
}

TEST_P(LostAnswersTest, ANewLevelIsCelebratedOnce) {
    const auto gainLevel = [this] { Gameplay().ServerActions.ExecuteServerCommand("xp 5000"); };
    Control("mute logged/player/console");
    gainLevel();
    ASSERT_TRUE(WaitUntil([this] { return _server.Requests().back().Task == "logged/player/console"; }));
    ComeBack();
    TapWhenShown("LevelUp/Collect");
    StepSeconds(1);

    gainLevel();
    ASSERT_TRUE(StepUntilShown("LevelUp/Collect"));
    _isPause = false;
    ComeBack();
    TapWhenShown("LevelUp/Collect");
    StepSeconds(2);
    EXPECT_FALSE(IsShown("LevelUp"));

    Gameplay().GameActions.Restart();
    ASSERT_TRUE(StepUntilShown("Panels/Loading"));
    GoHome();
    StepSeconds(2);
    EXPECT_FALSE(IsShown("LevelUp"));
}

TEST_P(LostAnswersTest, TheChosenLookIsKept) {
    for (const char* gender : {"Woman", "Man"}) {
        Open(PanelType::HeroEdit);
        Do(gender);
        const auto look = Data().Player.Skin.Value.GetRawData();
        LoseRequest("HeroEdit/Done");
        Rest();
        EXPECT_EQ(Data().Player.Skin.Value.GetRawData(), look) << gender;
    }
}

TEST_P(LostAnswersTest, ARefusedInvitationStaysAway) {
    Open(PanelType::GuildSearch);
    for (std::size_t left = Data().GuildInvitationList.Size(); left > 0; --left) {
        _isPause = !_isPause;
        LoseRequest("Invitation/Reject");
        Rest();
        EXPECT_EQ(Data().GuildInvitationList.Size(), left - 1);
    }
    EXPECT_FALSE(IsShown("Invitation/Reject"));
}

}  // namespace
}  // namespace Velmora
