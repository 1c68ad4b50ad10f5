#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {
class MultiSwitch;
class ProgressBar;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

class GuildBanner;
class ItemSlot;

// On the home screen: where guild and player stand, and the way to the next tier of the pass. Its SeasonHeader shows
// number, picture and countdown. Its template is Widgets/Season/Banner.
class SeasonBanner : public Component {
public:
    void ShowSeasonPanel();

protected:
    void OnEnable() override;

private:
    void OnPlayer();
    void RememberPass();
    void RefreshPlaces();
    void RefreshProgress();

    Ref<GuildBanner> _guildBanner = Field("_guildBanner");
    Ref<TextSetter> _guildPlace = Field("_guildPlace"), _playerPlace = Field("_playerPlace");
    Ref<MultiSwitch> _isOnPlayerRankingSwitch = Field("_isOnPlayerRankingSwitch");
    Ref<ProgressBar> _progressBar = Field("_progressBar");
    Ref<TextSetter> _progress = Field("_progress");  // the points, and those of the tier
    std::vector<Ref<ItemSlot>> _rewards = Field("_rewards");
    Ref<MultiSwitch> _claimSwitch = Field("_claimSwitch");
    Ref<MultiSwitch> _needsPremiumSwitch = Field("_needsPremiumSwitch");  // for all that is shown of the tier

    int _cachedPlayerSeasonPoints = 0, _cachedMaxTakenNormal = 0, _cachedMaxTakenPremium = 0;
};

}  // namespace Velmora
