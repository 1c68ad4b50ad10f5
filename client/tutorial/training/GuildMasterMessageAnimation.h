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

struct GuildMasterMessageConfig {
    std::string Msg = {};  // shown when the tag has no text
    std::string Tag = {};
    bool Animate = false;  // he walks in first
    bool ShowDialogueButton = false;
    bool ShowTapToContinue = true;
    AvatarEmotion GuildMasterEmotion = AvatarEmotion::Normal;
};

// The guild master and his speech on the training screen. It is a service while it is enabled.
class GuildMasterMessageAnimation : public Component {
public:
    void Show(const GuildMasterMessageConfig& config);
    void ChangeEmotion(AvatarEmotion emotion);  // of the figure here, not of the one who fights on the line
    void Disable();                             // hides the speech; the figure stays where it is

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void SetRunning(bool isRunning);
    void Arrive();
    void Speak();

    Ref<MultiSwitch> _messageSwitch = Field("_messageSwitch");
    Ref<MultiSwitch> _dialogueButtonSwitch = Field("_dialogueButtonSwitch");
    Ref<MultiSwitch> _tapToContinueSwitch = Field("_tapToContinueSwitch");
    Ref<HeroRenderer> _guildMaster = Field("_guildMaster", Optional);
    Ref<SkarrowDataLoader> _skarrowDataLoader = Field("_skarrowDataLoader", Optional);
    Ref<SceneObject> _guildMasterRect = Field("_guildMasterRect", Optional);  // what moves
    Ref<Label> _label = Field("_label");
    Ref<SceneObject> _startPosition = Field("_startPosition"), _endPosition = Field("_endPosition");
    Ref<Animator> _heroAnimator = Field("_heroAnimator", Optional);  // "run"

    GuildMasterMessageConfig _config;
    Latest _walk, _fade;
};

}  // namespace Velmora
