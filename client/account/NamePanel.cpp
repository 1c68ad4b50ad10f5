#include "client/account/NamePanel.h"

#include "client/shell/GameServices.h"
#include "engine/text/Label.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

void NamePanel::OnEnable() {
    _inputField->SetText("");
    CheckInputName("");
    Listen(_inputField->ValueChangedEvent, &NamePanel::CheckInputName);
}

void NamePanel::CheckInputName(const std::string& value) {
    _characterLimitText->SetText(_inputField->Length(), _inputField->CharacterLimit());
    _nameAvailable->SetState(true);
    _errorMessage->SetText("");
    _button->SetState(!NeedsCheck(value));
    _check.Stop();
    if (NeedsCheck(value))
        GameServices::Game()->PlayerActions.CheckPlayerName(value, Late(_check, &NamePanel::ShowVerdict));
}

void NamePanel::ShowVerdict(bool isAnswered) {
    if (!isAnswered) return _button->SetState(true);  // the change itself will be judged
    const Bridge::CheckName& verdict = GameServices::Data()->CheckName;
    _errorMessage->SetText(verdict.Value);
    _nameAvailable->SetState(verdict.IsLastNameAvailable());
    _button->SetState(verdict.IsLastNameAvailable());
}

void NamePanel::SendName(Callback<Verdict> onFinish) {
    if (!_inputField->Text().empty())
        GameServices::Game()->PlayerActions.ChangePlayerName(_inputField->Text(), std::move(onFinish));
}

}  // namespace Velmora
