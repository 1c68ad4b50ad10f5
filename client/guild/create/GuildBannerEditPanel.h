#pragma once
#include "client/guild/banner/GuildBannerLookSettings.h"
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/lists/ScrolledSlots.h"

namespace Velmora {

class GuildBannerDisplay;
class GuildBannerLookMenuButton;

// The banner editor: a tab for each element that the product's banners have, and a list of its choices.
class GuildBannerEditPanel : public GamePanel {
public:
    struct Config {
        bool CreateGuildMode = false;                              // there is no guild yet, and Save only closes
        std::shared_ptr<Bridge::GuildBannerLook> BannerLook = {};  // is changed in place
        Callback<> OnClose = {};
    };
    PanelType Type() const override { return PanelType::GuildBannerEdit; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Close() override;
    void Save();

protected:
    void OnEnable() override;
    void Refresh();

    Config _config;

private:
    void MarkSelected(GuildBannerLookElement element);
    void Select(int id);

    Ref<GuildBannerDisplay> _guildBanner = Field("_guildBanner");
    std::vector<Ref<GuildBannerLookMenuButton>> _buttons = Field("_buttons");
    Ref<ScrolledSlots> _slots = Field("_slots");
    std::shared_ptr<const GuildBannerLookSettings> _guildBannerLookSettings = Field("_guildBannerLookSettings");

    GuildBannerLookElement _lastSelected = GuildBannerLookElement::Icon;
};

// The first step of a founding. It begins with the look of all zeros.
class GuildBannerCreatePanel : public GuildBannerEditPanel {
public:
    PanelType Type() const override { return PanelType::GuildBannerCreate; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void NextScreen();
};

}  // namespace Velmora
