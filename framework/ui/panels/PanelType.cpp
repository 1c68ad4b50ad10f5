/*
 * Holds one shared text of names; it isn't copied, so it must outlive its use.
 */
#include "framework/ui/panels/PanelType.h"

namespace Tessane {

static constinit std::string_view namesOfTheGame = "None";

std::string_view NamesOf(PanelType) { return namesOfTheGame; }

PanelTypeNames::PanelTypeNames(std::string_view names) { namesOfTheGame = names; }

}  // namespace Tessane
