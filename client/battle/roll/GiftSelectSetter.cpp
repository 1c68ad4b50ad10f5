#include "game/model/gifts/GiftSelect.h"

#include "client/battle/roll/GiftPresenter.h"
#include "engine/content/Registered.h"

namespace Velmora {
namespace {

// Keeps gift cards in step with what the server offers.
class GiftSelectSetter : public Component {
public:
    void OnGiftSend() {
        for (const Ref<GiftPresenter>& presenter : _presenters) presenter->Object().SetActive(false);
    }

private:
    void OnEnable() override {
        Listen<Bridge::GiftSelect>([this] { ShowGiftSelection(_presenters); });
    }

    std::vector<Ref<GiftPresenter>> _presenters = Field("_presenters");
};

const Registered<GiftSelectSetter> registered{{"OnGiftSend", &GiftSelectSetter::OnGiftSend}};

}  // namespace
}  // namespace Velmora
