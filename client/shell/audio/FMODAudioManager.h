#pragma once
#include "client/shell/panels/PanelType.h"
#include "framework/ui/audio/FMODAudioManager.h"

namespace Velmora {

class GamePanel;
class PanelsManager;

struct PanelMusic {
    Velmora::PanelType PanelType = Field("PanelType");
    std::string EventName = Field("EventName");  // empty: silence
};

struct PanelParameter {
    Velmora::PanelType PanelType = Field("PanelType");
    std::string ParameterName = Field("ParameterName");
};

// content/FMODAudioSettings.json. A popup without an entry leaves things as they are, and so does a screen of a skip
// list; any other screen without an entry gets the main sound.
struct FMODAudioSettings : Tessane::FMODAudioSettings {
    std::string MainMusic = Field("_mainMusic");
    std::vector<PanelMusic> PanelMusics = Field("_panelMusics");
    std::vector<PanelType> SkipPanels = Field("_skipPanels");

    std::string MainAmbient = Field("_mainAmbient");
    std::vector<PanelMusic> PanelAmbients = Field("_panelAmbients");
    std::vector<PanelType> SkipAmbientPanels = Field("_skipAmbientPanels");

    // A parameter is 1 on its screen and 0 on all others. List each parameter once: its last entry counts.
    std::vector<PanelParameter> PanelParameters = Field("_panelParameters");
    std::vector<PanelType> SkipPanelParameters = Field("_skipPanelsParameters");
};

// Chooses the music and the ambient loop, and sets the sound parameters, for each screen that is shown.
class FMODAudioManager final : public Tessane::FMODAudioManager {
public:
    void PlayAmbient(std::string name, const Owner* context = nullptr);  // beside the music; empty: silence
    void StopCurrentAmbient() { _ambient.Stop(); }
    std::string CurrentAmbientName() const { return _ambient.CurrentName(); }

protected:
    const FMODAudioSettings& Settings() const override { return *_settings; }
    void OnWake() override;

private:
    void FollowScreen(const GamePanel& screen);

    std::shared_ptr<const FMODAudioSettings> _settings = Field("_settings");
    Ref<PanelsManager> _panelsManager = Field("_panelsManager");
    Ref<ResettableStudioEventEmitter> _ambientEmitter = Field("_ambientEmitter");
    AudioLoop _ambient{"ambient"};
};

}  // namespace Velmora
