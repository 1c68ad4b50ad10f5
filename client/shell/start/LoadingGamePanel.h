#pragma once
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// The screen that the game begins with, and that each full restart comes back to. Whenever it is switched on it leads
// the way as far as the start of the game, or the login choice. Switching it off ends that, wherever it has got to.
class LoadingGamePanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::Loading; }

    void ServerChosen(int serverType);  // 0: production, 1: development, 2: time shift

private:
    void OnEnable() override;
    void OnDisable() override { FinishMeasurement(); }

    Routine Start();
    Routine ServerChosenByPlayer();
    Routine PrivacyAccepted();
    void StartGame();
    Routine AnswerTo(std::function<void(Callback<> answer)> ask);

    void PlayLoadingSound();
    void FinishMeasurement();

    Ref<MultiSwitch> _chooseServer = Field("_chooseServer");
    Ref<SoundEmitter> _soundEmitter = Field("_soundEmitter");

    bool _isRestarting = false;
    bool _performanceMeasurementFinished = true;
};

}  // namespace Velmora
