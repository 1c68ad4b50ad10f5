#pragma once
#include "engine/scene/Callback.h"
#include "engine/scene/Owner.h"

namespace Velmora {

// Purchases without the store, by the server's console. For a developer's own code: nobody can type them.
class ShopCommands final : public Owner {
public:
    void FakeBuyGems(std::int64_t amount, Callback<bool> onFinish);
    // Pays first, then takes the energy: keep the object until `onFinish`.
    void FakeBuyEnergy(std::int64_t energyAmount, std::int64_t priceGemsCount, Callback<bool> onFinish);
};

}  // namespace Velmora
