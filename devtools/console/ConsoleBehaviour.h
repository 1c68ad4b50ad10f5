#pragma once
#include "engine/scene/Component.h"
#include "framework/core/log/ILogger.h"

namespace Tessane {
class ScrolledSlots;
}

namespace Velmora {

class Shell;

// The console's window: all lines of the run, and one to type in.
class ConsoleBehaviour : public Component {
public:
    void Setup(Ref<Shell> shell) { _shell = std::move(shell); }
    void AddText(Priority priority, std::string text);  // while the window is closed, it appears with the next opening

    void Execute();
    void Complete();
    void PrevCommand();
    void NextCommand();
    void Close() { Object().SetActive(false); }

private:
    struct Line {
        Tessane::Priority Priority;
        std::string Text;
    };

    void OnEnable() override;
    void ShowLines();
    void ShowHistory();
    void FocusInput();

    Ref<ScrolledSlots> _slots = Field("_slots");
    Ref<InputField> _input = Field("_input");

    Ref<Shell> _shell;
    std::vector<Line> _lines;
};

}  // namespace Velmora
