#pragma once
#include "engine/canvas/Image.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "services/platform/PlatformStore.h"

#include <optional>

namespace Tessane {

// Stands in for the window in which a phone's store asks for the money. Going back closes only this dialog, and no
// screen behind it. A service of the scene.
class PaymentDialog : public Component {
public:
    using Answer = Callback<std::optional<PurchaseFailureReason> /*none: paid*/>;

    void Ask(const PlatformProduct& product, Answer answer);  // refuses while it is open

    void Pay() { Close(std::nullopt); }
    void Cancel() { Close(PurchaseFailureReason::UserCancelled); }
    void Decline();  // and says so, as a store does

private:
    void OnWake() override;
    bool OnKey(const KeyEvent& event) override;
    void Close(std::optional<PurchaseFailureReason> failure);

    Ref<MultiSwitch> _isOpen = Field("_isOpen");
    Ref<TextSetter> _product = Field("_product");
    Ref<TextSetter> _price = Field("_price");
    Ref<Image> _picture = Field("_picture");
    Answer _answer;
};

}  // namespace Tessane
