#pragma once
#include "client/shell/panels/HomePopup.h"

namespace Velmora {

class GuildBannerDisplay;

// Greets the player once in each season, with their guild. Its SeasonHeader shows season and division.
class SeasonStartInfoPanel : public GamePanel {
public:
    struct Config {
        Callback<> OnClose = {};  // only the button calls it
    };
    PanelType Type() const override { return PanelType::SeasonStartInfo; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void StartSeason();

protected:
    void OnEnable() override;

private:
    Ref<Label> _guildName = Field("_guildName");
    Ref<GuildBannerDisplay> _guildBanner = Field("_guildBanner");

    Callback<> _onClose;
};

class SeasonStartPopupOpener : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override;
};

}  // namespace Velmora
