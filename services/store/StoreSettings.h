/*
 * Describes the products on sale and the application ids that go with them, as fields read from
 * content by key. Where Field has a second argument, that is the default: a product without a Type
 * is Consumable.
 */
#pragma once
#include "engine/content/Field.h"
#include "services/platform/PlatformStore.h"

#include <string>
#include <vector>

namespace Velmora {

struct ProductData {
    std::string Id = Field("Id");  // without the application's id
    ProductType Type = Field("Type", ProductType::Consumable);
    std::string DevPrice = Field("DevPrice");
    Sprite DevPicture = Field("DevPicture");
};

// content/Tessane/StoreSettings.json
struct StoreSettings {
    std::string AndroidBundleId = Field("AndroidBundleId");
    std::string IosBundleId = Field("IosBundleId");
    std::string DevSuffix = Field("DevSuffix", "dev");
    std::vector<ProductData> Products = Field("Products");
};

}  // namespace Velmora
