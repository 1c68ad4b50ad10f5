#pragma once
#include "engine/base/Names.h"
#include "engine/base/Namespaces.h"

namespace Tessane {

// Which screen it is. The game lists its own, with 0 for none, and tells their names:
//
//     enum class Tessane::PanelType : std::int32_t { None, Home, Shop };
//     inline const PanelTypeNames panelTypeNames{"None Home Shop"};
enum class PanelType : std::int32_t;

std::string_view NamesOf(PanelType);
struct PanelTypeNames {
    explicit PanelTypeNames(std::string_view names);
};

}  // namespace Tessane
