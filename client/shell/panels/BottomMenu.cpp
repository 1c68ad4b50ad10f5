#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"

namespace Velmora {
namespace {

// The row of buttons below the main screens.
class BottomMenu : public Component {
public:
    void ShowHome() { PanelsManager::Show(PanelType::Main); }
};
const Registered<BottomMenu> registered{{"ShowHome", &BottomMenu::ShowHome}};

}  // namespace
}  // namespace Velmora
