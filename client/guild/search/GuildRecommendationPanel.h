#pragma once
#include "client/shell/panels/HomePopup.h"
#include "framework/ui/lists/Slots.h"

namespace Velmora {

// Up to three of the guilds that the server recommends.
class GuildRecommendationPanel : public HomePopup {
public:
    struct Config {
        bool OpenedAutomatically = false;
        Callback<> OnClose = {};
    };
    static PanelType ChosenDesign();  // by the server's settings

    PanelType Type() const override { return PanelType::GuildRecommendation; }
    void Setup(const PanelConfig& config, int tabIndex) override;

private:
    Ref<Slots> _slots = Field("_slots");
};

// The same, with a way on to the search.
class GuildRecommendationPanelV2 : public GuildRecommendationPanel {
public:
    PanelType Type() const override { return PanelType::GuildRecommendationV2; }
    void SearchGuilds();
};

// Shows the recommendation on the home screen, once after a purchase.
class GuildRecommendationPanelOpener : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override;
};

}  // namespace Velmora
