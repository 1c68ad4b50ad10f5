#pragma once
#include "client/hero/editor/HeroLookElements.h"
#include "client/hero/profile/ProfileHead.h"
#include "client/shell/panels/GamePanel.h"
#include "engine/input/InputField.h"

namespace Velmora {

// The player's own screen: the hero, the ridden mount, and the message that others read on the profile.
class HeroPanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::Hero; }
    void ChangeMessage() { _inputField->ActivateInputField(); }
    void OpenHistory();

private:
    void OnWake() override;
    void OnEnable() override;
    void Refresh();
    void CountCharacters();

    Ref<ProfileHead> _head = Field("_head");
    Ref<InputField> _inputField = Field("_inputField");
    Ref<TextSetter> _characterLimitText = Field("_characterLimitText");  // shown while they type
    Ref<BasicHeroLookElement> _activeMount = Field("_activeMount", Optional);
};

}  // namespace Velmora
