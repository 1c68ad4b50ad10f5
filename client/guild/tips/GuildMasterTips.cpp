#include "client/guild/tips/GuildMasterTips.h"

#include "engine/content/Registered.h"
#include "engine/input/Input.h"

namespace Velmora {

static const Registered<GuildMasterTips> registered{{"NextStep", &GuildMasterTips::NextStep}};

void GuildMasterTips::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _config = config.As<Config>();
    _step = 0;
    NextStep();
}

void GuildMasterTips::NextStep() {
    if (_step == _steps) {
        _tipsStepSwitch->SetState(0);
        _config.OnFinished();
        return Close();
    }
    _tipsStepSwitch->SetState(++_step);
    Input::Current().NoteChangeOf(Object());  // the next tip wants to be read
    if (_step >= std::ssize(_config.CutoutPositions)) return;
    _cutout->SetWorldPosition(_config.CutoutPositions[_step]);
    _background->SetWorldPosition(_bgPositioner->WorldPosition());
}

}  // namespace Velmora
