#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Tessane {
class Slots;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

namespace Bridge {
class Gift;
}

// Shows what several gifts give together, and collects them all. Claiming is its only way out.
class SeasonPassRewardsPopup : public GamePanel {
public:
    struct Config {
        std::vector<std::shared_ptr<Bridge::Gift>> Gifts = {};
        std::string LabelTag = {}, DescriptionTag = {};
        Callback<> OnClose = {};
    };
    PanelType Type() const override { return PanelType::SeasonRewardsPopup; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Claim();

private:
    Ref<Slots> _rewards = Field("_rewards");
    Ref<TextSetter> _label = Field("_label");
    Ref<TextSetter> _description = Field("_description");

    std::vector<std::int64_t> _giftIds;
    Callback<> _onClose;
};

}  // namespace Velmora
