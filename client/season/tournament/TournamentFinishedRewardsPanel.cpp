/*
 * Shows the final place and loads the picture of the trophy, if the gift names a known one.
 * ShowResult sets the place at once and starts the load; ShowTrophy ends the loading state and
 * hands the picture to the images. The base class calls ShowResult on each refresh, so the load
 * can start more than once for one gift.
 */
#include "client/season/tournament/TournamentResultPanel.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/assets/AssetImage.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

// The guild's final place, with its trophy if it has won one.
class TournamentFinishedRewardsPanel final : public TournamentResultPanel {
public:
    PanelType Type() const override { return PanelType::TournamentFinishedRewards; }

private:
    static constexpr int LastPlaceWithLook = 4;

    void ShowResult(const Bridge::Gift& gift) override;
    void ShowTrophy(const Sprite& picture);

    Ref<MultiSwitch> _placeSwitch = Field("_placeSwitch");
    Ref<TextSetter> _place = Field("_place");
    Ref<AssetImage> _trophyImageAsset = Field("_trophyImageAsset");
    std::vector<Ref<Image>> _trophies = Field("_trophies");  // show the same picture
    Ref<MultiSwitch> _trophySwitch = Field("_trophySwitch"), _trophyLoading = Field("_trophyLoading");
};

static const Registered<TournamentFinishedRewardsPanel> registered;

void TournamentFinishedRewardsPanel::ShowResult(const Bridge::Gift& gift) {
    _place->SetText(gift.PlaceNo.Value);
    // Places beyond the limit share its look: 2 gives state 2, while 7 gives 4. The label above
    // still shows 7.
    _placeSwitch->SetState(std::min(gift.PlaceNo.Value, LastPlaceWithLook));

    const auto trophy = GameServices::Data()->StaticTrophies.Get(gift.RewardTrophyId.Value);
    _trophySwitch->SetState(trophy != nullptr);
    _trophyImageAsset->Clear();  // it would not call back for a picture that it shows already
    if (!trophy) return;
    // Set before the load begins, because ShowTrophy is what switches it off again.
    _trophyLoading->SetState(true);
    _trophyImageAsset->LoadAssetAsync(trophy->AssetId.Value, Late([this](Sprite picture) { ShowTrophy(picture); }));
}

void TournamentFinishedRewardsPanel::ShowTrophy(const Sprite& picture) {
    _trophyLoading->SetState(false);
    for (const Ref<Image>& image : _trophies) {
        image->SetSprite(picture);
        // An empty picture hides the images, rather than leaving them without a sprite.
        image->Object().SetActive(static_cast<bool>(picture));
    }
}

}  // namespace Velmora
