/*
 * Two cards that lead to trainings. The plain one opens the training panel, and the skirmish one
 * can also open a preview and is dressed as a battle between guilds. It fills itself in OnEnable
 * from the player's guild, the tutorial's fixed data and the training's progress.
 */
#include "client/battle/training/Trainings.h"

#include "client/battle/training/TrainingPanel.h"
#include "client/battle/training/TrainingPreviewPanel.h"
#include "client/guild/KnownGuild.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/tutorial/InitialTutorial_ServerData.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/guild/Guilds.h"

namespace Velmora {

// The card of the home screen that leads to a training.
class TrainingSlot : public Component {
public:
    std::int64_t TrainingId() const { return _trainingId; }
    void EnterBattle() { PanelsManager::Show(PanelType::TrainingPanel, TrainingPanel::Config{_trainingId}); }

private:
    // The training comes from a field, so one class can serve cards for different trainings.
    std::int64_t _trainingId = Field("_trainingId");
};

// That of the training with a skirmish. It looks like the card of a real battle, whose last line decides it.
class TrainingSkirmishSlot final : public TrainingSlot {
public:
    // Goes to the preview, while the inherited EnterBattle goes straight to the training.
    void EnterPreBattle() {
        PanelsManager::Show(PanelType::TrainingPreview, TrainingPreviewPanel::Config{TrainingId()});
    }

private:
    using World = InitialTutorial_ServerData;
    static constexpr int WinningScore = 10, SeasonDays = 30;

    void OnEnable() override {
        Show(OwnGuild(), *_banner1, *_name1);
        Show(KnownGuild(World::EnemyGuildId), *_banner2, *_name2);
        const auto data = Trainings::Find(TrainingId());
        // The training must be found, have a skirmish and have its battle finished. The null check
        // comes first because data is read right after it.
        const bool isFinished = data && data->Skirmish && Trainings::IsBattleFinished(TrainingId());
        // Until the end both sides show the same BattleScore. Then the first turns to 10, and the
        // second stays as it was.
        _score1->SetText(isFinished ? WinningScore : World::BattleScore);
        _score2->SetText(World::BattleScore);
        _skirmishNumber->SetText(World::SeasonDay, SeasonDays);
        _finishedSwitch->SetState(isFinished);
    }

    // Either guild may be missing. The banner then gets id 0 and the name is emptied, so nothing
    // stays from an earlier showing.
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
