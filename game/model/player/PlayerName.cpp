#include "game/model/player/PlayerName.h"

#include "framework/core/ServiceLocator.h"
#include "framework/ui/ILocalization.h"

namespace Velmora {

std::string ShownPlayerName(const std::string& sentName) {
    if (sentName != "Dummy") return sentName;
    if (!Services::Initialized()) return {};
    const auto localization = Services::Core()->TryGetService<ILocalization>();
    return localization ? localization->Translate("T_DUMMY") : "";
}

}  // namespace Velmora
