#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shell/players/UserAvatar.h"
#include "engine/input/Slider.h"
#include "engine/input/Toggle.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// Music and sound, the player's id, and the mail to support. The audio service keeps what is chosen.
class SettingsPanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::Settings; }
    void SendSupportMail();

private:
    void OnEnable() override;
    void MusicValueChanged(bool isOn);
    void SoundValueChanged(bool isOn);
    void Bind(Toggle& toggle, const Ref<Slider>& slider, bool isOn, void (SettingsPanel::*changed)(bool));

    Ref<Toggle> _musicToggle = Field("_musicToggle"), _soundToggle = Field("_soundToggle");
    Ref<Slider> _musicSlider = Field("_musicSlider", Optional), _soundSlider = Field("_soundSlider", Optional);
    Ref<UserAvatar> _avatar = Field("_avatar");
    Ref<TextSetter> _userId = Field("_userId");
};

}  // namespace Velmora
