#pragma once
#include "client/hero/figure/AvatarEmotion.h"
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {
class MultiSwitch;
}

namespace Velmora {

class HeroRenderer;
class SkarrowDataLoader;

struct TutorialGuildMasterMessageConfig {
    std::string Tag = {};
    std::string Msg = {};  // shown when the tag has no text
    bool ShowDark = false;
    bool ShowDialogueButton = true;
    bool ShowCloseButton = false;
    AvatarEmotion GuildMasterEmotion = AvatarEmotion::Normal;
};

// The guild master's speech over whatever screen is open. It is a service while it is enabled.
class TutorialGuildMasterMessage : public Component {
public:
    void Show(const TutorialGuildMasterMessageConfig& config);  // its buttons come when the text has faded in
    void Disable();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine FadeIn(TutorialGuildMasterMessageConfig config);

    Ref<MultiSwitch> _switch = Field("_switch"), _darkSwitch = Field("_darkSwitch");
    Ref<HeroRenderer> _guildMaster = Field("_guildMaster", Optional);
    Ref<SkarrowDataLoader> _skarrowDataLoader = Field("_skarrowDataLoader", Optional);
    Ref<Label> _label = Field("_label");
    Ref<MultiSwitch> _dialogueButtonSwitch = Field("_dialogueButtonSwitch");
    Ref<MultiSwitch> _closeButtonSwitch = Field("_closeButtonSwitch");

    Latest _labelFadeAnimation;
};

}  // namespace Velmora
