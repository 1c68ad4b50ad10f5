/*
 * Stores the printed lines in _lines, shows them through the slot list, and passes what is typed
 * to the shell. Execute, Complete and the history handlers work on the one input field, and they
 * check _shell because it is empty until Setup has run. AddText only stores a line while the
 * component is disabled, and OnEnable then shows whatever has gathered.
 */
#include "devtools/console/ConsoleBehaviour.h"

#include "devtools/console/ConsoleTextSlot.h"
#include "devtools/console/Shell.h"
#include "engine/content/Registered.h"
#include "engine/input/InputField.h"
#include "framework/ui/lists/ScrolledSlots.h"

namespace Velmora {

static const Registered<ConsoleBehaviour> registered{{"Execute", &ConsoleBehaviour::Execute},
                                                     {"Complete", &ConsoleBehaviour::Complete},
                                                     {"PrevCommand", &ConsoleBehaviour::PrevCommand},
                                                     {"NextCommand", &ConsoleBehaviour::NextCommand},
                                                     {"Close", &ConsoleBehaviour::Close}};

void ConsoleBehaviour::OnEnable() {
    FocusInput();
    Run(AfterFrames(1, [this] {
        // Only a text that is exactly this key is cleared, so a half-typed command left in the
        // field survives a reopening.
        if (_input->Text() == "`") _input->SetText("");  // the key that has opened the window typed it
        FocusInput();
    }));
    ShowLines();
}

void ConsoleBehaviour::AddText(Priority priority, std::string text) {
    _lines.push_back({priority, std::move(text)});
    if (IsEnabled()) ShowLines();
}

void ConsoleBehaviour::ShowLines() {
    // A slot's index is the line's index in _lines, so the list must be rebuilt whenever a line is
    // added.
    _slots->RebuildSlots(static_cast<int>(_lines.size()), [this](ConsoleTextSlot& slot, int index) {
        slot.Set(_lines[index].Priority, _lines[index].Text);
    });
}

void ConsoleBehaviour::Execute() {
    const std::string line = _input->Text();
    _input->SetText("");  // first, since a command may throw
    // The echo is added before the command runs, so its output stands below it.
    AddText(Priority::Trace, line);
    _slots->ScrollToEnd();
    if (_shell) _shell->Execute(line);
}

void ConsoleBehaviour::Complete() {
    _input->SetText(_shell ? _shell->AutoComplete(_input->Text()) : "");
    FocusInput();
}

void ConsoleBehaviour::PrevCommand() {
    if (_shell) _shell->History.MoveToPrevious();
    ShowHistory();
}

void ConsoleBehaviour::NextCommand() {
    if (_shell) _shell->History.MoveToNext();
    ShowHistory();
}

void ConsoleBehaviour::ShowHistory() {
    // Behind the newest line GetCurrent gives none, which empties the field.
    _input->SetText(_shell ? _shell->History.GetCurrent().value_or("") : "");
    _input->MoveCaretToEnd();
}

void ConsoleBehaviour::FocusInput() {
    if (!_input->IsEditing()) _input->ActivateInputField();
    _input->MoveCaretToEnd();
}

}  // namespace Velmora
