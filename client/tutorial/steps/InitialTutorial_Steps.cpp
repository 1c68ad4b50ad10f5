#include "client/guild/search/ChooseGuildPanelV2.h"
#include "client/shell/GameServices.h"
#include "client/tutorial/InitialTutorial_ServerData.h"
#include "client/tutorial/steps/HomeScript.h"
#include "client/tutorial/training/Trainings.h"
#include "engine/input/Input.h"
#include "framework/core/utils/Collections.h"
#include "framework/ui/ILocalization.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

using namespace Script;
using enum AvatarEmotion;

constexpr double HesitationSeconds = 20;
constexpr int BeyondTheEnd = 999;  // as the saved step, it completes the tutorial

// ---- Home from a training

// The first dialogue after a training. A restart returns to it.
TutorialStep DialogueBackHome(std::string name, Bubble bubble, Action first = {}) {
    bubble.ShowTapToContinue = true;
    return WaitForDialogue(std::move(name)).Does(std::move(first)).Does([bubble] {
        ShowAndThen(PanelType::Main, [bubble] { ShowBubble(bubble); });
    });
}

// The covers stay on from here to the end. After a restart nothing has switched them on, and a cover hears of it only
// once its screen has been shown.
void KeepPlayerFromLeaving() { WhenShown(PanelType::Main, FullCoverClear); }

// ---- A name and a guild

Ref<ChooseGuildPanelV2> GuildList() {
    return PanelsManager::GetShowedPanel<ChooseGuildPanelV2>(PanelType::ChooseGuildPanelV2);
}

TutorialStep ShowChangePlayerNamePopup() {
    TutorialStep step =
        WaitForClosing(PanelType::ChangePlayerName).Numbered("name changed").RidesOn("player/changename");
    step.ReturnToStep = BeyondTheEnd;
    return step.Does([] { PanelsManager::ShowWithoutFail(PanelType::ChangePlayerName); });
}

TutorialStep ChooseGuild() {
    return TutorialStep().Numbered("show choose guild panel").Does([] {
        PanelsManager::ShowWithoutFail(PanelType::ChooseGuildPanelV2, GuildSearchPanel::Config{.ShowBottom = true});
    });
}

void CallByName() {
    const ILocalization* texts = FindLocalization();
    ShowMessage({.Msg = texts ? texts->Translate("TUTORIAL_12_1", GameServices::Data()->Player.Name.Value) : "",
                 .GuildMasterEmotion = Happy2});
}

TutorialStep ShowGuildSlotTooltips() {
    const auto explain = [] {
        const auto list = GuildList();
        const auto isReady = [list] { return !list || !list->WaitForSetup(); };
        TutorialUtils::WaitUntil(isReady, [list] {
            if (!list || !list->ShowGuildSlotTooltipsLegend()) Release();
        });
    };
    return HighlightTutorialTag("guild_slot_tooltips_close", "show guild slot tooltips")
        .WithHand(10)
        .Does(explain)
        .Finally([] {
            if (GuildList()) GuildList()->DisableGuildSlotTooltipsLegend();
        });
}

void Remind() {
    ShowMessage(
        {.Tag = "TUTORIAL_12_3", .ShowDialogueButton = false, .ShowCloseButton = true, .GuildMasterEmotion = Happy});
}

TutorialStep JoinedTheGuild() {
    const auto hesitates = [] {
        return IsInFront(PanelType::ChooseGuildPanelV2) && Input::Current().IdleSeconds() >= HesitationSeconds;
    };
    return TutorialStep()
        .Numbered("joined the guild")
        .RidesOn("guild/join")
        .EndsOn("guild_slot_join")
        .Holds([hesitates] { TutorialUtils::WaitUntil(hesitates, Remind); })
        .Finally(HideMessage);
}

}  // namespace

StepList InitialTutorial_Steps::Get() {
    StepList steps = IsKestrow() ? ForKestrow() : ForVelmora();
    for (TutorialStep& step : steps) {
        if (step.ReturnPlace.empty()) continue;
        step.ReturnToStep = IndexOf(steps, [&](const TutorialStep& other) { return other.Place == step.ReturnPlace; });
        assert(step.ReturnToStep >= 0);
    }
    return steps;
}

StepList InitialTutorial_Steps::LaterTrainings() {
    return Joined({
        StepList{Dialogue("dialogue 1 before training 2", BubbleOf("TUTORIAL_5_1", Normal)),
                 Dialogue("dialogue 2 before training 2", BubbleOf("TUTORIAL_5_2", Normal))},
        Training2_Steps::Get(),
        // The server knows the last two by the same name.
        StepList{DialogueBackHome("dialogue 1 before skirmish", BubbleOf("TUTORIAL_8_1", Scared))
                     .At("home before skirmish")
                     .Restores(8),
                 Dialogue("dialogue 2 before skirmish", BubbleOf("TUTORIAL_8_2", Scared)),
                 Dialogue("dialogue 2 before skirmish", BubbleOf("TUTORIAL_8_3", Normal))},
        Training3_Steps::Get(),
        StepList{DialogueBackHome("dialogue after skirmish", AtOnce(BubbleOf("TUTORIAL_11_1", Happy2)),
                                  [] { Trainings::FinishBattle(InitialTutorial_ServerData::BattleId); })
                     .At("home after skirmish")
                     .Does(KeepPlayerFromLeaving),
                 Dialogue("dialogue 2 after skirmish", AtOnce(BubbleOf("TUTORIAL_11_2", Happy2))),
                 Dialogue("dialogue 3 after skirmish", BubbleOf("TUTORIAL_11_3", Happy2))},
    });
}

StepList InitialTutorial_Steps::NameAndGuild() {
    return {Dialogue("dialogue 4 after skirmish", BubbleOf("TUTORIAL_11_4", Normal)).Finally(RemoveBubble),
            ShowChangePlayerNamePopup(),
            ChooseGuild(),
            WaitForMessage().Numbered("gm message 1").Does(CallByName),
            Message("TUTORIAL_12_2", Happy).Numbered("gm message 2").Finally(HideMessage),
            ShowGuildSlotTooltips(),
            JoinedTheGuild()};
}

}  // namespace Velmora
