#pragma once
#include "client/hero/figure/AvatarEmotion.h"
#include "client/season/results/SeasonResult.h"
#include "client/shell/panels/GamePanel.h"

namespace Tessane {
class AssetImage;
class MultiSwitch;
class Slots;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

class DrevikMembersRenderer;
class GuildBannerDisplay;
class MyHeroRenderer;

// Every screen of SeasonResults: it shows a reward, a trophy or both on the parts that its template has. Only claiming
// ends it.
class SeasonResultPanel : public GamePanel {
public:
    struct Config {
        std::shared_ptr<const Bridge::Gift> Rewards = {}, Trophy = {};  // either may be null
        Callback<> OnClose = {};
    };
    PanelType Type() const override { return _screen; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Claim();

protected:
    void OnEnable() override;

private:
    template <class T>  // of the reward, or else of the trophy
    std::optional<T> ValueOf(Primitive<T> Bridge::Gift::*member) const;
    void ShowSeason(bool isGuild);
    void ShowGuild();

    PanelType _screen = Field("_screen");
    Ref<TextSetter> _rank = Field("_rank", Optional);
    Ref<TextSetter> _seasonNumber = Field("_seasonNumber");
    Ref<TextSetter> _seasonName = Field("_seasonName");
    Ref<Slots> _rewardSlots = Field("_rewardSlots", Optional);
    Ref<AssetImage> _trophyImage = Field("_trophyImage", Optional);
    Ref<MyHeroRenderer> _myHero = Field("_myHero", Optional);
    AvatarEmotion _emotion = Field("_emotion", AvatarEmotion::Normal);
    Ref<GuildBannerDisplay> _guildBanner = Field("_guildBanner", Optional);
    Ref<Label> _guildName = Field("_guildName", Optional);
    Ref<DrevikMembersRenderer> _leaders = Field("_leaders", Optional);
    Ref<MultiSwitch> _significantRankSwitch = Field("_significantRankSwitch", Optional);  // the rank, or 0
    int _significantRanksAmount = Field("_significantRanksAmount", 0);

    Config _config;
};

}  // namespace Velmora
