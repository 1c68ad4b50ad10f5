#pragma once
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/gifts/Gifts.h"

namespace Velmora {

class GuildBannerDisplay;
class GuildCountryFlag;

// What the three results of a tournament share: the guild, the rewards, and the claim, which is the only way out.
class TournamentResultPanel : public GamePanel {
public:
    struct Config {
        std::shared_ptr<const Bridge::Gift> Gift = {};
        Callback<> OnClose = {};
    };
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Claim();

protected:
    void OnEnable() override;
    virtual void ShowResult(const Bridge::Gift& gift) = 0;  // an empty one, if the screen was given none
    static void ShowStage(TextSetter& label, int stage);

private:
    void Refresh();

    Ref<GuildBannerDisplay> _banner = Field("_banner");
    Ref<TextSetter> _guildName = Field("_guildName");
    Ref<GuildCountryFlag> _guildCountryFlag = Field("_guildCountryFlag");
    Ref<Slots> _rewards = Field("_rewards");

    Config _config;
};

}  // namespace Velmora
