#pragma once
#include "framework/ui/panels/PanelSettings.h"
#include "framework/ui/panels/PanelType.h"

#include <optional>

namespace Tessane {

struct PanelStackData {
    Tessane::PanelType PanelType{};
    Tessane::PanelConfig PanelConfig = {};
    int TabIndex = 0;
};

// The way back through the screens, and its rules. It touches no screen: an operation changes the entries and answers
// what is to be done. A type may stand in several entries.
class PanelStack {
public:
    using SettingsOfType = std::function<const PanelSettings*(PanelType type)>;  // null: there is no such screen
    explicit PanelStack(SettingsOfType settingsOf) : _settingsOf(std::move(settingsOf)) {}

    struct Opening {
        std::vector<PanelType> ToClose;  // from the top down, once for each entry
        // The topmost full-screen screen below. It stays on until the new one stands.
        std::optional<PanelType> Replaced;
    };
    // When that screen is on top already, nothing changes and the answer is none. Popups over a full-screen screen
    // don't count for this. Below home nothing stays, below a full-screen screen only the full-screen ones that allow
    // coming back. A popup that is open already moves to the top: once it is closed, it is gone.
    std::optional<Opening> Open(PanelStackData entry, bool isHome);

    struct Closing {
        std::vector<PanelType> ToClose;  // from the top down, once for each entry
        std::optional<PanelStackData> ToShowAgain;
    };
    // Takes entries off the top: for a popup down to its own, for a full-screen screen down to the first other
    // full-screen one, which is shown again. If that one lies over the screen to be closed, the screen to be closed
    // stays on the stack.
    Closing Close(PanelType type);

    const PanelStackData* Topmost(PanelType type) const;  // null: it is not on the stack
    std::vector<PanelType> TypesFromTop() const;          // each once

    std::vector<PanelStackData> Entries;  // bottom first

private:
    bool IsFullScreen(PanelType type) const;
    bool IsOnTop(PanelType type) const;

    SettingsOfType _settingsOf;
};

}  // namespace Tessane
