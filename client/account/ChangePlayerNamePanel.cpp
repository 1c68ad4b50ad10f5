#include "client/account/NamePanel.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

// Asks a new player for his name, and closes when the server has taken it.
class ChangePlayerNamePanel : public NamePanel {
public:
    ChangePlayerNamePanel() : NamePanel(Field("_inputField").As<Ref<InputField>>()) {}
    PanelType Type() const override { return PanelType::ChangePlayerName; }

    void ChangeName() {
        SendName(Late([this](bool success) {
            if (success) Close();
        }));
    }

    void RequestRefreshedData() override {
        // The server may have taken the name, though the answer was lost.
        const std::string& typed = _inputField->Text();
        const bool isHis = !typed.empty() && typed == GameServices::Data()->Player.Name.Value;
        isHis ? Close() : NamePanel::RequestRefreshedData();
    }
};

static const Registered<ChangePlayerNamePanel> registered{{"ChangeName", &ChangePlayerNamePanel::ChangeName}};

}  // namespace Velmora
