#pragma once

namespace Velmora {

// These open PanelType::Shop with one of its sections in view.
struct ShopPanelScrollToGemsConfig {};
struct ShopPanelScrollToEnergyConfig {};
struct ShopPanelScrollToSpecialsConfig {};

}  // namespace Velmora
