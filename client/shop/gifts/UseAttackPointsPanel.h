#pragma once
#include "client/shell/panels/GamePanel.h"
#include "engine/text/Label.h"

namespace Velmora {

class GuildBanner;
class GuildCountryFlag;

// Shows the battle that attack points would go to, and asks whether to spend them.
class UseAttackPointsPanel : public GamePanel {
public:
    struct Config {
        Callback<> UseGiftAction{};
    };
    PanelType Type() const override { return PanelType::UseAttackPointsPanel; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Use();

private:
    struct Side {
        void Show(std::int64_t guildId) const;

        Ref<GuildBanner> Banner;
        Ref<GuildCountryFlag> Flag;
        Ref<Label> Name;
    };
    Side _own{Field("_guildBanner"), Field("_flag"), Field("_name")};
    Side _opponent{Field("_guildBanner2"), Field("_flag2"), Field("_name2")};
    Callback<> _useGiftAction;
};

}  // namespace Velmora
