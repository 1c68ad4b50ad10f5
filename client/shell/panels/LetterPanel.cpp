#include "client/shell/panels/LetterPanel.h"

namespace Velmora {

void LetterPanel::OnEnable() {
    Listen(_inputField->ValueChangedEvent, &LetterPanel::CheckInput);
    _inputField->SetText("");
    CheckInput();
}

void LetterPanel::CheckInput() { _characterLimitText->SetText(_inputField->Length(), _inputField->CharacterLimit()); }

}  // namespace Velmora
