#pragma once
#include "engine/scene/Component.h"
#include "services/store/Store.h"
#include "services/store/StoreSettings.h"

#include <memory>
#include <optional>

namespace Velmora {

// Gives the scene its Store, starts that after the login, and tells the player of each verdict on a purchase.
class StoreInitializer : public Component {
public:
    void Setup();

private:
    void OnWake() override;

    std::shared_ptr<const StoreSettings> _settings = Field("_settings");
    std::optional<Store> _store;
};

}  // namespace Velmora
