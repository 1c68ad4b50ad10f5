#include "client/account/NamePanel.h"
#include "engine/content/Registered.h"

namespace Velmora {

// Asks a new player for their name, and closes when the server has taken it.
class ChangePlayerNamePanel : public NamePanel {
public:
    ChangePlayerNamePanel() : NamePanel(Field("_inputField").As<Ref<InputField>>()) {}
    PanelType Type() const override { return PanelType::ChangePlayerName; }

    void ChangeName() {
        SendName(Late([this](bool success) {
            if (success) Close();
        }));
    }
};

static const Registered<ChangePlayerNamePanel> registered{{"ChangeName", &ChangePlayerNamePanel::ChangeName}};

}  // namespace Velmora
