#pragma once
#include "client/shell/panels/GamePanel.h"
#include "engine/input/InputField.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// The base of the two screens in which the player adds some words to an application or an invitation. Each opening
// begins with an empty letter.
class LetterPanel : public GamePanel {
protected:
    void OnEnable() override;

    const Ref<InputField> _inputField = Field("_inputField");

private:
    void CheckInput();

    Ref<TextSetter> _characterLimitText = Field("_characterLimitText");
};

}  // namespace Velmora
