#pragma once
#include "client/guild/banner/GuildBannerDisplay.h"
#include "client/guild/search/GuildSlot.h"
#include "client/guild/widgets/GuildCountryFlag.h"
#include "client/hero/figure/AvatarEmotion.h"
#include "client/hero/figure/HeroRenderer.h"
#include "client/shell/panels/GamePanel.h"
#include "engine/text/Label.h"

namespace Velmora {

// The first screen of a player who was removed from their guild: the lost one, and others to join.
class GuildKickedPanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::GuildKicked; }
    void RequestRefreshedData() override;
    void SearchGuilds();

protected:
    void OnEnable() override;

private:
    void ShowLostGuild();
    void AskForSuggestions();
    void ShowSuggestions();

    std::vector<Ref<GuildSlot>> _suggestedGuilds = Field("_suggestedGuilds");
    Ref<HeroRenderer> _heroRenderer = Field("_heroRenderer", Optional);
    AvatarEmotion _emotion = Field("_emotion");
    Ref<GuildBannerDisplay> _guildBanner = Field("_guildBanner");
    Ref<Label> _guildName = Field("_guildName");
    Ref<GuildCountryFlag> _countryFlag = Field("_countryFlag");
};

}  // namespace Velmora
