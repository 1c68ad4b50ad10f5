#pragma once
#include "client/shell/panels/GamePanel.h"
#include "engine/input/InputField.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/runtime/actions/Verdict.h"

namespace Velmora {

// The base of the two screens in which players type their name. The server judges each edit, and only its verdict on
// the latest one counts. Each opening begins with an empty field.
class NamePanel : public GamePanel {
protected:
    explicit NamePanel(Ref<InputField> inputField) : _inputField(std::move(inputField)) {}

    void OnEnable() override;
    virtual bool NeedsCheck(const std::string& /*name*/) const { return true; }
    void SendName(Callback<Verdict> onFinish);  // unless the field is empty

    const Ref<InputField> _inputField;

private:
    void CheckInputName(const std::string& value);
    void ShowVerdict(bool isAnswered);

    Ref<TextSetter> _characterLimitText = Field("_characterLimitText");
    Ref<MultiSwitch> _nameAvailable = Field("_nameAvailable");  // also while it is not judged yet
    Ref<MultiSwitch> _button = Field("_button");
    Ref<Label> _errorMessage = Field("_errorMessage");
    Latest _check;
};

}  // namespace Velmora
