#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {
class MultiSwitch;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

class IOffer;

// What something costs in the store. Empty, with a loading mark, until the store knows; then it fills in by itself.
class StorePrice : public Component {
public:
    void Setup(const IOffer& offer);  // a free one says so
    void SetupProduct(std::string productId);

protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<TextSetter> _price = Field("_price");
    Ref<MultiSwitch> _priceLoading = Field("_priceLoading", Optional);  // on once there is a price
    std::string _freeTag = Field("_freeTag");                           // without one: "free", in every language

    std::string _productId;
    bool _isFree = false;
};

}  // namespace Velmora
