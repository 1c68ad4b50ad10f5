/*
 * Provides the home screen's training cards, which open a training and show how far the tutorial
 * has come. The base card compares its own tutorial step with the current one, on enabling and at
 * each step change. The skirmish card adds guilds, scores and the finished mark, read each time it
 * is enabled, and can open the preview of all lines as well.
 */
#include "client/tutorial/training/Trainings.h"

#include "client/guild/widgets/GuildBanner.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/tutorial/InitialTutorial_ServerData.h"
#include "client/tutorial/TutorialManager.h"
#include "client/tutorial/training/TrainingPanel.h"
#include "client/tutorial/training/TrainingPreviewPanel.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/core/utils/Collections.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/guild/Guilds.h"
#include "game/model/season/LeaguePreview.h"

namespace Velmora {

// The card of the home screen that leads to a training.
class TrainingSlot : public Component {
public:
    std::int64_t TrainingId() const { return _trainingId; }
    void EnterBattle() { PanelsManager::Show(PanelType::TrainingPanel, TrainingPanel::Config{_trainingId}); }

protected:
    void OnEnable() override {
        Listen<TutorialStepChangedDataSet>(&TrainingSlot::ShowProgress);
        // The event reports only later changes, so the present state is shown at once.
        ShowProgress();
    }

private:
    // Handed to the switch as it is, so reordering the values would change what the card shows.
    enum class State { ToCome, Next, Done };

    void ShowProgress() { _progressSwitch->SetState(Progress()); }

    // The tutorial leads to each training once, over the tag of its card. Until that step the card takes no taps.
    State Progress() const {
        const auto tutorials = GameServices::TutorialManager();
        const Tutorial* tutorial = tutorials ? tutorials->CurrentTutorial() : nullptr;
        if (!tutorial) return State::Next;
        const std::string tag = "training_slot_" + std::to_string(_trainingId);
        // With its own step at index 7, the card is ToCome while the tutorial is at 5, Next at 7
        // and Done at 9.
        const int own = IndexOf(tutorial->Steps(), [&](const auto& step) { return step->Tag == tag; });
        // A tutorial without a step for this card gives -1, which the comparison below would take
        // for Done. Like having no tutorial, it leaves the card open.
        if (own < 0 || own == tutorials->CurrentStepIndex) return State::Next;
        return own < tutorials->CurrentStepIndex ? State::Done : State::ToCome;
    }

    std::int64_t _trainingId = Field("_trainingId");
    Ref<MultiSwitch> _progressSwitch = Field("_progressSwitch");
};

// The card of the third training. It looks like that of a real battle, and here the last line decides the battle.
class TrainingSkirmishSlot final : public TrainingSlot {
public:
    void EnterPreBattle() {
        // The training's id is also the id of its battle, so the preview finds both with it.
        PanelsManager::Show(PanelType::TrainingPreview, TrainingPreviewPanel::Config{TrainingId()});
    }

private:
    using World = InitialTutorial_ServerData;
    static constexpr int WinningScore = 10;

    void OnEnable() override {
        TrainingSlot::OnEnable();
        Show(OwnGuild(), *_banner1, *_name1);
        Show(KnownGuild(World::EnemyGuildId), *_banner2, *_name2);
        const auto data = Trainings::Find(TrainingId());
        // IsBattleFinished is also true for an unknown training or one without a skirmish. The two
        // tests before it keep such a card from showing a victory.
        const bool isFinished = data && data->Skirmish && Trainings::IsBattleFinished(TrainingId());
        // Only the player's side moves when the skirmish is over. The enemy keeps the starting
        // score.
        _score1->SetText(isFinished ? WinningScore : World::BattleScore);
        _score2->SetText(World::BattleScore);
        _skirmishNumber->SetText(World::SeasonDay, Bridge::LeaguePreview::UsualDays);
        _finishedSwitch->SetState(isFinished);
    }

    // A guild that is not found gives banner id 0 and an empty name, so nothing from an earlier
    // showing remains.
    static void Show(const std::shared_ptr<const Bridge::Guild>& guild, GuildBanner& banner, Label& name) {
        banner.Setup(guild ? guild->Id : 0);
        name.SetText(guild ? guild->Name.Value : "");
    }

    Ref<GuildBanner> _banner1 = Field("_banner1"), _banner2 = Field("_banner2");
    Ref<Label> _name1 = Field("_name1"), _name2 = Field("_name2");
    Ref<TextSetter> _score1 = Field("_score1"), _score2 = Field("_score2");
    Ref<MultiSwitch> _finishedSwitch = Field("_finishedSwitch");
    Ref<TextSetter> _skirmishNumber = Field("_skirmishNumber");
};

static const Registered<TrainingSlot> registered{{"EnterBattle", &TrainingSlot::EnterBattle}};
static const Registered<TrainingSkirmishSlot> registeredSkirmish{
    {"EnterPreBattle", &TrainingSkirmishSlot::EnterPreBattle}};

}  // namespace Velmora
