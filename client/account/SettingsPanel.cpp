#include "client/account/SettingsPanel.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/audio/IAudioManager.h"
#include "framework/ui/links/MailComposer.h"
#include "game/model/Root.h"
#include "game/runtime/GameVersion.h"
#include "services/store/Store.h"

#include <cmath>

namespace Velmora {

static const Registered<SettingsPanel> registered{{"SendSupportMail", &SettingsPanel::SendSupportMail}};

void SettingsPanel::OnEnable() {
    const auto audio = GameServices::TryGetService<IAudioManager>();
    Bind(*_musicToggle, _musicSlider, audio && audio->MusicEnabled(), &SettingsPanel::MusicValueChanged);
    Bind(*_soundToggle, _soundSlider, audio && audio->SoundsEffectsEnabled(), &SettingsPanel::SoundValueChanged);

    const std::int64_t id = GameServices::Data()->Player.Id.Value;
    _avatar->Setup(id);
    _userId->SetText(id);
}

void SettingsPanel::Bind(Toggle& toggle, const Ref<Slider>& slider, bool isOn, void (SettingsPanel::*changed)(bool)) {
    toggle.SetIsOn(isOn);
    Listen(toggle.OnValueChanged, changed);
    if (!slider) return;
    slider->SetValue(isOn ? 1 : 0);
    Listen(slider->OnValueChanged, [this, changed](float value) { (this->*changed)(std::lrint(value) == 1); });
}

void SettingsPanel::MusicValueChanged(bool isOn) {
    if (const auto audio = GameServices::TryGetService<IAudioManager>()) audio->SetMusicEnabled(isOn);
}

void SettingsPanel::SoundValueChanged(bool isOn) {
    if (const auto audio = GameServices::TryGetService<IAudioManager>()) audio->SetSoundsEffectsEnabled(isOn);
}

void SettingsPanel::SendSupportMail() {
    const Bridge::Player& player = GameServices::Data()->Player;
    const auto store = GameServices::TryGetService<Store>();
    MailComposer::SendToSupport(GameVersion::VersionString(),
                                player.Id.Present() ? std::to_string(player.Id.Value) : "", player.Name.Value,
                                store ? store->CountryCode() : "");
}

}  // namespace Velmora
