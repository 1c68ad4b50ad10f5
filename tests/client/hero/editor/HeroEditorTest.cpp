/*
 * Drives the hero editor as a player would and checks the marks on the list entries, the look in
 * the player's data and the requests that were sent. One test feeds the marking rules directly;
 * the others work through the screens and choose entries by tag. Requests pile up until they are
 * taken, so OpenEditor and Sent empty them and a later check sees only what came after. The last
 * tests run the same helpers with another product.
 */
#include "client/hero/editor/EditorRules.h"
#include "client/hero/editor/HeroLookElements.h"
#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/MountBehaviour.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/tutorial/TutorialManager.h"
#include "engine/input/InputField.h"
#include "game/runtime/rules/PlayerInventory.h"
#include "tests/client/hero/FigureTest.h"
#include "tests/support/client/FindTagged.h"
#include "tests/support/client/WaitingTutorial.h"

namespace Velmora {
namespace {

using namespace testing;

// The copies of an id differ only by their place in the list. A tapped entry is selected if its
// key still fits; otherwise a copy with the same id is. New marks go to the first copies that are
// neither selected nor active: with copy 0 active, copy 1 tapped and one new, the marks are a, s,
// n.
TEST(HeroEditorRulesTest, TellWhichCopyIsSelectedActiveAndNew) {
    const std::vector<std::uint64_t> ids = {7, 7, 7, 8};
    const struct {
        ListState State;
        std::int64_t NewCopies;
        std::vector<std::string> Expected;
    } cases[] = {
        {{}, 2, {"n", "n", "", ""}},
        {{.SelectedId = 7, .ActiveId = 7}, 2, {"sa", "n", "n", ""}},
        {{.SelectedId = 7, .ActiveId = 7, .Tapped = EntryKey{1, 7}}, 1, {"a", "s", "n", ""}},
        {{.SelectedId = 8, .Tapped = EntryKey{2, 8}}, 0, {"", "", "", "s"}},  // the list has grown since
        {{.SelectedId = 7, .Tapped = EntryKey{4, 7}}, 0, {"s", "", "", ""}},  // or shrunk
    };
    // Taken by value, since the cases are const and NewCopies is filled in here.
    for (auto c : cases) {
        c.State.NewCopies = [&](std::uint64_t id) { return id == 7 ? c.NewCopies : 0; };
        std::vector<std::string> marks;
        // A bool as the count gives the letter once or not at all, so the letters stand in the
        // order s, a, n.
        for (const EntryMarks& entry : MarkEntries(ids, c.State))
            marks.push_back(std::string(entry.IsSelected, 's') + std::string(entry.IsActive, 'a') +
                            std::string(entry.IsNewCopy, 'n'));
        EXPECT_EQ(marks, c.Expected);
    }
}

class HeroEditorTest : public FigureTest {
protected:
    using FigureTest::FigureTest;

    void Press(std::string_view path) {
        TapWhenShown(path);
        StepSeconds(0.1);
    }
    void OpenEditor() {
        if (!IsShown("Panels/Hero")) Press("BottomMenu/HeroTab");
        Press("Hero/EditLook");
        Settle();
        TakeRequests();
    }
    static std::vector<Engine::Ref<SceneObject>> Entries(std::uint64_t id) {
        return FindTagged(fmt::format("hero_cosmetic_{}", id));
    }
    void Choose(std::uint64_t id, int copy = 0) {
        Tap(*Entries(id).at(copy));
        StepSeconds(0.1);
    }
    // For each copy: selected, active, new.
    std::vector<std::string> Marks(std::uint64_t id) {
        std::vector<std::string> marks;
        for (const auto& entry : Entries(id)) {
            const auto has = [&](const char* name) { return entry->Find(name)->IsActiveInHierarchy(); };
            marks.push_back(std::string(has("Outline"), 's') + std::string(has("Ridden"), 'a') +
                            std::string(has("Dot"), 'n'));
        }
        return marks;
    }
    // Settles first, so that requests still on their way are included, and leaves out the void
    // request with an empty body, which would upset the exact lists the tests compare.
    std::vector<std::string> Sent() {
        Settle();
        std::vector<std::string> requests = TakeRequests();
        std::erase(requests, "logged/player/void {}");
        return requests;
    }
    void Pictures(const std::string& name) {
        ASSERT_TRUE(WaitUntil([this] { return !IsShown("Panels/Picture/Loading") && !IsShown("Emoji/Loading"); }));
        for (int round = 0; round < 3; ++round) {
            Settle();
            StepSeconds(0.2);
        }
        TakePictures(_product + "-" + name);
    }
    // Rides the only mount, in the open editor. The ride ends without a message from the server.
    void RideStagFor(int seconds) {
        Answer("logged/player/void");
        Press("MountTab");
        Choose(Stag);
        Press("MountStats/Activate");
        // Called to empty the list: the request to mount must not turn up in a later check.
        Sent();
        EXPECT_THAT(Marks(Stag), ElementsAre("sa"));
        // The ride gets its end and the count of copies drops to 0, so nothing is left to list
        // once the time is up.
        Fill(fmt::format(
            R"({{"player": {{"horse": {{"id": 602, "ts": {}}}}}, "player_skins": {{"602": {{"Id": 602, "c": 0}}}}}})",
            GameServices::GetCurrentTimestamp() + seconds));
        EXPECT_TRUE(IsShown("MountTimer/Time"));
    }
    // Waits for the figure to finish loading, because its mount may still be on the way. A mount
    // that exists but is switched off does not count.
    bool IsRiding(std::string_view figure) {
        const auto hero = Find(figure)->Get<HeroRenderer>();
        EXPECT_TRUE(WaitUntil([&] { return !hero->IsLoading(); }));
        Step();
        return std::ranges::any_of(Find(figure)->GetAll<MountBehaviour>(),
                                   [](const auto& mount) { return mount->Object().IsActiveInHierarchy(); });
    }
    const Bridge::PlayerSkin& Look() { return Data().Player.Skin.Value; }
};

// Follows one look through three ways of leaving the editor: Done, a restart of the game and the
// version command. Before them it switches to the other gender and back.
TEST_F(HeroEditorTest, ALookIsWornAtOnceSentAtTheCloseAndKeptForEachGender) {
    OpenEditor();
    const Bridge::PlayerSkin first = Look();
    Choose(Raider);
    EXPECT_EQ(Look(), With(&Bridge::PlayerSkin::ArmorId, Raider, first));
    EXPECT_THAT(Marks(Raider), ElementsAre("s"));
    EXPECT_THAT(Marks(Ranger), ElementsAre(""));
    Pictures("editor");

    Press("HeadTab");
    Choose(178);
    Pictures("editor-head");
    const Bridge::PlayerSkin dressed = Look();
    EXPECT_EQ(dressed.HairId, 178u);
    EXPECT_GT(Find("Zoom")->Placement.Scale.X, 1);

    const bool isMan = first.GetGender() == PlayerGender::Male;
    Press(isMan ? "Woman" : "Man");
    const auto other = Look().GetRawData();
    EXPECT_NE(Look().Gender, first.Gender);
    // With the gender made equal, what still differs must be the rest of the look.
    EXPECT_NE(With(&Bridge::PlayerSkin::Gender, first.Gender, Look()), dressed) << "each has its own";
    // The last value is the gender, which may rightly be 0; the other six must each be filled.
    EXPECT_THAT(std::vector(other.begin(), other.end() - 1), Each(Ne(0u)));
    Press(isMan ? "Man" : "Woman");
    EXPECT_EQ(Look(), dressed);
    EXPECT_THAT(Sent(), IsEmpty());

    Press("HeroEdit/Done");
    EXPECT_THAT(Sent(), ElementsAre(StartsWith("logged/player/setskin")));
    OpenEditor();
    EXPECT_THAT(Marks(178), ElementsAre("s")) << "it opens on the last tab";

    Press("ArmorTab");
    Choose(Ranger);
    // The editor is still open here, so the choice has to outlive a closing without Done.
    Gameplay().GameActions.Restart();
    ASSERT_TRUE(StepUntil([this] { return !IsShown("HeroEdit"); }));
    GoHome();
    EXPECT_EQ(Look(), With(&Bridge::PlayerSkin::ArmorId, Ranger, dressed));
    OpenEditor();
    Choose(Raider);
    // Raider over the Ranger look is dressed again, so the comparison with dressed after
    // StartAgain proves that this last choice was kept as well.
    Control("version 9.0.0");
    ASSERT_TRUE(StepUntil([this] { return !IsShown("HeroEdit"); }));

    StartAgain();
    GoHome();
    EXPECT_EQ(Look(), dressed);
    OpenEditor();
    Press(isMan ? "Woman" : "Man");
    EXPECT_EQ(Look().GetRawData(), other);
}

// Trying on changes only the figure in the editor, while activating sends a request and carries
// over to the hero screen. The two wolves show that the marks belong to a single copy.
TEST_F(HeroEditorTest, AMountIsTriedOnActivatedAndReplacedOnlyAfterAQuestion) {
    OpenEditor();
    Press("MountTab");
    EXPECT_THAT(Marks(Wolf), ElementsAre("n", "n"));
    EXPECT_FALSE(IsShown("MountStats"));
    Choose(Wolf, 1);
    EXPECT_THAT(Marks(Wolf), ElementsAre("n", "s"));
    EXPECT_EQ(TextOf("MountStats/Duration"), "24:00:00");
    EXPECT_EQ(TextOf("BonusValue"), "+10%");
    EXPECT_TRUE(IsRiding("HeroEdit/Figure"));
    Pictures("editor-mount");
    // A second tap on the selected copy takes the mount off.
    Choose(Wolf, 1);
    EXPECT_FALSE(IsRiding("HeroEdit/Figure"));

    Choose(Stag);
    Press("HeroEdit/Done");
    EXPECT_FALSE(IsRiding("Hero/Figure"));
    EXPECT_FALSE(IsShown("Hero/ActiveMount"));

    OpenEditor();
    Choose(Wolf);
    Press("MountStats/Activate");
    EXPECT_THAT(Sent(), ElementsAre(R"(logged/player/mountskin {"skin_id":601})"));
    EXPECT_THAT(Marks(Wolf), ElementsAre("sa", ""));
    EXPECT_TRUE(IsShown("MountTimer/Time"));
    EXPECT_FALSE(IsShown("MountStats/Activate") || IsShown("MountStats/Duration"));
    Choose(Wolf, 1);
    EXPECT_TRUE(IsShown("MountStats/Activate")) << "another copy of the one that runs";

    // Wolf is running, so Activate opens a question: No sends nothing and Yes sends the mount.
    Choose(Stag);
    Press("MountStats/Activate");
    ASSERT_TRUE(StepUntilShown("ConfirmMountChange"));
    Pictures("change-mount");
    Press("ConfirmMountChange/No");
    EXPECT_THAT(Sent(), IsEmpty());
    Press("MountStats/Activate");
    Press("ConfirmMountChange/Yes");
    EXPECT_THAT(Sent(), ElementsAre(R"(logged/player/mountskin {"skin_id":602})"));

    Press("HeroEdit/Done");
    EXPECT_TRUE(IsRiding("Hero/Figure"));
    EXPECT_TRUE(IsShown("Hero/ActiveMount/TimeLeft/Time"));
    Pictures("hero-riding");
    // A time of 5 lies far in the past, so the running mount is over at once.
    Fill(R"({"player": {"horse": {"id": 602, "ts": 5}}})");
    EXPECT_FALSE(IsShown("Hero/ActiveMount"));
}

// A refusal leaves the stag selected and tried on but not active. It must not block the second
// tap, which differs only in the answer it gets.
TEST_F(HeroEditorTest, ARefusedMountCanBeActivatedAgain) {
    OpenEditor();
    Press("MountTab");
    Choose(Stag);
    Answer("logged/player/mountskin", R"({"ysmg": "Not now."})");
    Press("MountStats/Activate");
    Settle();
    EXPECT_THAT(Marks(Stag), ElementsAre("s"));
    EXPECT_TRUE(IsRiding("HeroEdit/Figure"));
    Answer("logged/player/mountskin", "");
    Press("MountStats/Activate");
    Settle();
    EXPECT_THAT(Marks(Stag), ElementsAre("sa"));
}

TEST_F(HeroEditorTest, AStoredLookLeavesOutWhatThePlayerHasLost) {
    constexpr std::uint64_t gone = 99'999;
    // The look is stored for the gender that is not worn, so it first comes into use with the
    // switch below. All seven values, the gender included, are the lost id.
    const bool isMan = Look().GetGender() == PlayerGender::Male;
    (isMan ? LocalData().FemaleLook : LocalData().MaleLook).Set(std::vector<std::uint64_t>(7, gone));
    OpenEditor();
    Press(isMan ? "Woman" : "Man");
    EXPECT_THAT(Look().GetRawData(), Each(Ne(gone)));
    const Bridge::PlayerSkin chosen = Look();
    Press("HeroEdit/Done");
    Settle();
    EXPECT_EQ(Look(), chosen) << "the server takes it";
}

TEST_F(HeroEditorTest, AMountLeavesTheHeroScreenWhenItsTimeIsUp) {
    Press("BottomMenu/HeroTab");
    Fill(fmt::format(R"({{"player": {{"horse": {{"id": 602, "ts": {}}}}}}})", GameServices::GetCurrentTimestamp() + 2));
    EXPECT_TRUE(IsShown("Hero/ActiveMount"));
    // This answer says nothing about the mount, so the hero screen has to notice the end by the
    // clock.
    Answer("logged/player/void", R"({"player": {"en": 100}})");
    StepSeconds(3);
    Settle();
    EXPECT_FALSE(IsShown("Hero/ActiveMount"));
    EXPECT_FALSE(IsRiding("Hero/Figure"));
}

// Stag leaves the list with its last copy, and the selection goes with it. Wolf can then be
// activated without a question, since no ride is left to replace.
TEST_F(HeroEditorTest, AMountThatEndsInTheOpenEditorLeavesItsList) {
    OpenEditor();
    RideStagFor(2);
    StepSeconds(3);
    EXPECT_THAT(Marks(Stag), IsEmpty());
    EXPECT_FALSE(IsShown("MountStats"));
    EXPECT_FALSE(IsRiding("HeroEdit/Figure"));

    Choose(Wolf);
    Press("MountStats/Activate");
    EXPECT_THAT(Sent(), ElementsAre(R"(logged/player/mountskin {"skin_id":601})")) << "there is nothing to ask about";
}

// The selection is on Wolf while Stag runs, so the timer is hidden and Stag keeps only its a.
// After 6 seconds the 5 of the ride are over; Wolf stays on the figure and can be activated.
TEST_F(HeroEditorTest, WhatIsTriedOnOutlastsTheMountThatEnds) {
    OpenEditor();
    RideStagFor(5);
    Choose(Wolf, 1);
    EXPECT_FALSE(IsShown("MountTimer/Time"));
    EXPECT_THAT(Marks(Stag), ElementsAre("a"));
    StepSeconds(6);
    EXPECT_THAT(Marks(Stag), IsEmpty());
    EXPECT_TRUE(IsShown("MountStats/Activate"));
    EXPECT_TRUE(IsRiding("HeroEdit/Figure"));
    Press("MountStats/Activate");
    EXPECT_THAT(Sent(), ElementsAre(R"(logged/player/mountskin {"skin_id":601})")) << "there is nothing to ask about";
}

TEST_F(HeroEditorTest, ATutorialHidesAnItemUntilItStops) {
    TutorialManager& tutorials = *GameServices::TutorialManager();
    // Started before the editor opens, so that the list is built while the item is hidden.
    // Stopping it brings 155 back without opening the editor again.
    ASSERT_TRUE(tutorials.StartTutorial(std::make_shared<WaitingTutorial>(tutorials)));
    OpenEditor();
    Press("WeaponTab");
    EXPECT_THAT(Entries(155), IsEmpty());
    tutorials.StopTutorial();
    StepSeconds(0.1);
    EXPECT_THAT(Marks(155), ElementsAre(""));
    EXPECT_THAT(Marks(161), ElementsAre("s"));
}

TEST_F(HeroEditorTest, BadgesLeadToANewItemAndToATrophy) {
    OpenEditor();
    // After one visit to the editor the dots are out, so those that come below are due to the new
    // armour.
    Press("HeroEdit/Done");
    StepSeconds(2);
    EXPECT_FALSE(IsShown("BottomMenu/HeroTab/Dot") || IsShown("EditLook/Dot"));
    Fill(R"({"player_skins": {"35": {"Id": 35, "c": 1}}})");
    StepSeconds(0.1);
    EXPECT_TRUE(IsShown("BottomMenu/HeroTab/Dot") && IsShown("EditLook/Dot"));

    OpenEditor();
    EXPECT_TRUE(IsShown("ArmorTab/Dot") && IsShown("Man/Dot"));
    EXPECT_THAT(Marks(Knight), ElementsAre("n"));
    Choose(Knight);
    EXPECT_FALSE(IsShown("ArmorTab/Dot"));
    Press("HeroEdit/Done");
    EXPECT_FALSE(IsShown("BottomMenu/HeroTab/Dot") || IsShown("EditLook/Dot")) << "though the mounts are still unseen";

    Fill(R"({"gifts": {"900": {"layout": 10, "expts": 4000000000, "trophy_id": 71}}})");
    EXPECT_TRUE(IsShown("BottomMenu/HeroTab/Dot"));
}

TEST_F(HeroEditorTest, AnUpdateLeavesTheMessageAloneThatIsBeingTyped) {
    Press("BottomMenu/HeroTab");
    Press("Hero/ChangeMessage");
    Type("Für Ruhm!");
    // Counted in characters: the nine include ü, which takes two bytes in UTF-8.
    EXPECT_EQ(TextOf("MessageCard/Counter"), "9 / 120");
    // The update brings a new name and an old message; only the name may reach the screen while
    // the field is being edited.
    Fill(R"({"player": {"name": "Aldric", "inf": "old"}})");
    EXPECT_EQ(TextOf("Hero/UserName"), "Aldric");
    EXPECT_EQ(TextOf("Hero/Message"), "Für Ruhm!");

    Sent();
    // A tap elsewhere ends the typing, and that is what sends the message.
    Press("Hero/UserName");
    EXPECT_FALSE(IsShown("MessageCard/Counter"));
    EXPECT_THAT(Sent(), ElementsAre(StartsWith("logged/player/setinfo")));
    EXPECT_EQ(Data().Player.InfoMessage.Value, "Für Ruhm!");
    Pictures("hero");
}

TEST_F(HeroEditorTest, TheHerosButtonsLeadToTheOtherScreens) {
    Press("BottomMenu/HeroTab");
    // Only the first entry spells out the pair; the other braces are converted to its type.
    for (const auto& [button, screen] : {std::pair("Stage/EditPlayer", PanelType::EditPlayer),
                                         {"Stage/History", PanelType::HeroHistory},
                                         {"Stage/OpenSettings", PanelType::Settings}}) {
        Press(button);
        ASSERT_TRUE(PanelsManager::GetShowedPanel(screen)) << button;
        PanelsManager::GetShowedPanel(screen)->Close();
    }
    const std::string own = std::to_string(Data().Player.Id.Value);
    EXPECT_THAT(Sent(), Contains(AllOf(StartsWith("logged/player/gethistory"), HasSubstr(own))));
}

// Leaves a message, an unsent look and a tried-on mount behind, then lets another player in
// through a restart. None of it may show up or be sent for the new one.
TEST_F(HeroEditorTest, TheNextPlayerFindsNothingOfTheFormerInScreensThatWereKept) {
    Fill(R"({"player": {"inf": "mine"}})");
    const std::int64_t former = Data().Player.Id.Value;
    OpenEditor();
    Choose(Raider);
    Press("MountTab");
    Choose(Wolf, 1);

    LocalData().Token.Set("");
    LocalData().ShowPlayAsAGuestButton.Set(true);
    Gameplay().GameActions.Restart();
    ASSERT_TRUE(StepUntil([this] { return !IsShown("HeroEdit"); }));
    GoHome();
    ASSERT_NE(Data().Player.Id.Value, former);
    EXPECT_THAT(Sent(), Not(Contains(StartsWith("logged/player/setskin"))));
    Press("BottomMenu/HeroTab");
    EXPECT_EQ(TextOf("Hero/Message"), "");
    OpenEditor();
    // No tab is pressed: the editor opens on the mounts, the tab that was last used.
    EXPECT_THAT(Marks(Wolf), ElementsAre("n", "n"));
    EXPECT_FALSE(IsRiding("HeroEdit/Figure"));
    Press("HeroEdit/Done");
    EXPECT_EQ(Look().ArmorId, Ranger);
}

struct KestrowHeroEditorTest : HeroEditorTest {
    KestrowHeroEditorTest() : HeroEditorTest("kestrow") {}

    void TapPlace(int index) {
        Tap(*Find("Places")->Children()[index]);
        StepSeconds(0.1);
    }
    // Scrolled into sight or not.
    void Pick(std::uint64_t id) {
        Entries(id).at(0)->Get<HeroLookElement>()->Select();
        StepSeconds(0.1);
    }
    // An empty slot reads as 0, which keeps the places of the others.
    std::vector<std::uint64_t> Emojis() {
        std::vector<std::uint64_t> ids;
        for (const EmojiSlotData& slot : LocalData().SelectedEmojis.Get()) ids.push_back(slot.SkinId.value_or(0));
        return ids;
    }
};

// Traces the remembered character of two groups. Revert first turns 505 back into the 486 that was
// worn. Group 1 then gives 501, and 499 is picked from its drawer and kept. After a visit to group
// 2, which still has 486, group 1 gives 499.
TEST_F(KestrowHeroEditorTest, EachGroupRemembersItsCharacterAndTheDrawerReverts) {
    Fill(R"({"player": {"skin": [486, 0, 0, 0, 491, 0, 0]}})");  // not the first of its group
    OpenEditor();
    EXPECT_THAT(Marks(2), ElementsAre(StartsWith("s")));
    Pictures("editor");
    Press("OpenDrawer");
    Tap(*FindTagged("hero_skin_1").at(0));  // the tutorial points at a character that the hero is not
    EXPECT_EQ(Look().SkinColorId, 505u);
    Pictures("editor-drawer");
    Press("Revert");
    EXPECT_EQ(Look().SkinColorId, 486u);

    Choose(1);
    EXPECT_EQ(Look().SkinColorId, 501u);
    Press("OpenDrawer");
    Tap(*FindTagged("hero_skin_1").at(0));
    Press("Keep");
    Choose(2);
    EXPECT_EQ(Look().SkinColorId, 486u);
    Choose(1);
    EXPECT_EQ(Look().SkinColorId, 499u);

    Press("BackgroundTab");
    Choose(256);
    Pictures("editor-background");
    Press("HeroEdit/Done");
    Pictures("hero");
    OpenEditor();
    EXPECT_TRUE(IsShown("Groups"));

    StartAgain();
    GoHome();
    // Background 256 stands in the fifth place, where the other product keeps the armour.
    EXPECT_THAT(Look().GetRawData(), ElementsAre(499, 0, 0, 0, 256, 0, 0));
}

// The remembered id 99999 cannot be offered, so the group falls back to 501, the one it gave on
// the first visit in the test above.
TEST_F(KestrowHeroEditorTest, AGroupWithoutItsRememberedCharacterOffersTheFirst) {
    LocalData().LastSelectedSkinsWithinSkinGroups.Set({{1, 99'999}});
    OpenEditor();
    Choose(1);
    EXPECT_EQ(Look().SkinColorId, 501u);
}

TEST_F(KestrowHeroEditorTest, AnEmojiGoesToTheSlotThatWasEmptiedOrTappedLast) {
    // With 531 there are nine emojis in play for eight places, so one pick must find no room.
    AddToCatalogue(R"({"id": 531, "t": 11, "q": 0, "fm": 3348, "ff": 3348, "fi": 3348})");
    OpenEditor();
    Press("EmojiTab");
    Pictures("editor-emojis");
    Pick(527);
    TapPlace(7);
    for (const std::uint64_t id : {528, 529, 530, 531}) Pick(id);
    // 527 is in place 4, 528 in the tapped place 7, and 529 and 530 fill 5 and 6. Nothing is free
    // for 531, so it stays unmarked.
    EXPECT_THAT(Emojis(), ElementsAre(526, 525, 524, 523, 527, 529, 530, 528));
    EXPECT_THAT(Marks(531), ElementsAre(""));

    TapPlace(2);
    EXPECT_THAT(Marks(524), ElementsAre(""));
    // Tapping place 2 has emptied it, so 531 goes there. Picking 526 and 527 again takes them out
    // of places 0 and 4; 524 then goes to 4, the one emptied last, and 0 stays empty.
    Pick(531);
    Pick(526);
    Pick(527);
    Pick(524);
    EXPECT_THAT(Emojis(), ElementsAre(0, 525, 531, 523, 524, 529, 530, 528));
}

TEST_F(KestrowHeroEditorTest, AMountReplacesTheRunningOneWithoutAQuestion) {
    OpenEditor();
    Press("HeroEdit/Rides");
    // Nothing is chosen yet, so this must not send a request.
    Press("ChooseMount/Activate");
    EXPECT_THAT(Sent(), IsEmpty());
    Pictures("mounts-none");
    Choose(601);
    Press("ChooseMount/Activate");
    EXPECT_THAT(Sent(), ElementsAre(R"(logged/player/mountskin {"skin_id":601})"));
    EXPECT_THAT(Marks(601), ElementsAre("sa", ""));
    Choose(602);
    EXPECT_EQ(TextOf("ChooseMount/GiftBonus"), "+20% gifts");
    EXPECT_FALSE(IsShown("ChooseMount/AttackBonus"));
    Pictures("mounts");
    // The same tap twice, first refused and then accepted: only the second makes the mount active,
    // and each sends its request at once although 601 is running.
    for (const auto& [answer, marks] : {std::pair(R"({"ysmg": "Not now."})", "s"), std::pair("", "sa")}) {
        Answer("logged/player/mountskin", answer);
        Press("ChooseMount/Activate");
        EXPECT_THAT(Sent(), ElementsAre(R"(logged/player/mountskin {"skin_id":602})"));
        EXPECT_THAT(Marks(602), ElementsAre(marks));
    }

    Answer("logged/player/void");
    // Reopens the mounts with two seconds left on the ride, sees that the hint is hidden while it
    // runs, waits three seconds and chooses the same mount. Unlike the other product's list, this
    // one must still have the entry then, or Choose would fail.
    const auto openUntilItEnds = [this](std::uint64_t mount) {
        Press("ChooseMount/CloseButton");
        Fill(fmt::format(R"({{"player": {{"horse": {{"id": {}, "ts": {}}}}}}})", mount,
                         GameServices::GetCurrentTimestamp() + 2));
        Press("HeroEdit/Rides");
        EXPECT_FALSE(IsShown("ChooseMount/Hint"));
        StepSeconds(3);
        Choose(mount);
    };
    openUntilItEnds(602);
    EXPECT_TRUE(IsShown("ChooseMount/Hint") && !IsShown("ChooseMount/GiftBonus")) << "it has ended";
    openUntilItEnds(601);
    EXPECT_FALSE(IsShown("ChooseMount/Hint")) << "there is another one";
    Press("ChooseMount/Activate");
    EXPECT_THAT(Sent(), ElementsAre(R"(logged/player/mountskin {"skin_id":601})"));
}

}  // namespace
}  // namespace Velmora
