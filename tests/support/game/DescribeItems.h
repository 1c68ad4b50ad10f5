#pragma once
#include "game/model/rewards/ItemConfig.h"

#include <string>

namespace Velmora {

// For comparing rewards as text: "skin 3 x1, gems 5 (duplicate), xp 12.5%".
std::string DescribeItems(const ItemConfigs& items);

}  // namespace Velmora
