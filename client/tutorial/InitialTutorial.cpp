#include "client/tutorial/InitialTutorial.h"

#include "client/shell/GameServices.h"
#include "client/tutorial/TutorialManager.h"
#include "client/tutorial/steps/StepLists.h"
#include "client/tutorial/training/Trainings.h"
#include "client/tutorial/training/TrainingsDataInitializer.h"
#include "game/model/Root.h"

#include <algorithm>
#include <fmt/format.h>

namespace Velmora {

int InitialTutorial::InitStep() const {
    const auto data = GameServices::Data();
    const int saved = data ? data->TutorialSave.ReturnToStep.Value : 0;
    return GetStep(saved) ? saved : 0;
}

bool InitialTutorial::IsCompleted() const {
    const auto data = GameServices::Data();
    if (!data) return false;
    const int version = data->TutorialSave.TutorialVersion.Value;
    const auto& step = data->TutorialSave.ReturnToStep;
    if (version < 1 || (version == Version() && (!step.Present() || GetStep(step.Value))))
        return data->Player.GuildId.Value > 0;

    Services::Log().Info(fmt::format("Tutorial completed\nsave version: {}, version: {}\nsave step: {}, stepsCount: {}",
                                     version, Version(), step.Present() ? std::to_string(step.Value) : "",
                                     Steps().size()));
    return true;
}

const TutorialSteps& InitialTutorial::Steps() const {
    if (_steps.empty())
        for (TutorialStep& step : InitialTutorial_Steps::Get())
            _steps.push_back(std::make_shared<TutorialStep>(std::move(step)));
    return _steps;
}

int InitialTutorial::TotalSteps() const {
    if (!_totalSteps) _totalSteps = static_cast<int>(std::ranges::count_if(Steps(), TutorialStep::IsNumbered));
    return *_totalSteps;
}

void InitialTutorial::OnStart() {
    _world.Setup();
    if (GameServices::GameName() == GameCodeName::Kestrow)
        Trainings::Initialize(DrevikTrainingsDataInitializer());
    else
        Trainings::Initialize(BasicTrainingsDataInitializer());

    using enum AvatarEmotion;
    if (const auto tutorials = GameServices::TryGetService<TutorialManager>())
        tutorials->GenerateHeroesImage({-2, -3, -4, -3, -4, -3, -4, -11, -11},
                                       {Normal, Normal, Normal, Happy, Crying, Crying, Happy, Happy, Crying});
}

}  // namespace Velmora
