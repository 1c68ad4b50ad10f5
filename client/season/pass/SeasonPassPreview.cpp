/*
 * Draws a short stretch of the pass ladder together with the season's banner picture. OnEnable
 * subscribes to the model and draws both once; after that, changes to the player redraw the tiers,
 * and changes to the season or the static seasons redraw the picture. PreviewWindow picks the
 * tiers according to how many slots the template has, and each slot in use gets its tier and the
 * points of the tier before it.
 */
#include "client/season/pass/SeasonPassTierPreviewSlot.h"
#include "client/shell/GameServices.h"
#include "client/shell/widgets/AssetImageLoader.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {
namespace {

// Searches by the tier's number and not by its position in the list. For the first tier no earlier
// number is found, and the 0 lets its bar start from zero points.
int PointsOfNumber(const std::vector<PassTier>& tiers, int no) {
    for (const PassTier& tier : tiers)
        if (tier->No.Value == no) return tier->Points.Value;
    return 0;
}

// A few tiers around the player's progress, for other screens. Its template is Widgets/Season/PassPreview.
class SeasonPassPreview : public Component {
protected:
    void OnEnable() override {
        Listen<Bridge::Player>(&SeasonPassPreview::ShowTiers);
        Listen<Bridge::Season>(&SeasonPassPreview::ShowPicture);
        Listen<Bridge::StaticSeasons>(&SeasonPassPreview::ShowPicture);
        ShowTiers();
        ShowPicture();
    }

private:
    void ShowTiers() {
        const auto data = GameServices::Data();
        if (!data) return;
        const std::vector<PassTier> tiers = CurrentTiers(*data);
        const auto& points = data->Player.SeasonPassData.Points;
        const TierWindow window =
            PreviewWindow(PointsOf(tiers), points.Present() ? std::optional(points.Value) : std::nullopt,
                          static_cast<int>(_slots.size()));
        for (int place = 0; place < std::ssize(_slots); ++place) {
            if (!_slots[place]) continue;
            // With two tiers and three slots the last slot is hidden, and the check below keeps it
            // from reading past the end of the tiers.
            _slots[place]->Object().SetActive(place < window.Count);
            if (place >= window.Count) continue;
            const Bridge::SeasonPassTier& tier = *tiers[window.First + place];
            _slots[place]->Setup(tier, PointsOfNumber(tiers, tier.No.Value - 1));
        }
    }

    void ShowPicture() {
        const auto data = GameServices::Data();
        if (!data || !data->Season.Present()) return;
        const auto season = data->StaticSeasons.Find(data->Season.No.Value);
        // A season that the static data doesn't hold gives picture 0. The listener for
        // StaticSeasons runs this again when that data changes.
        _image->Setup(season ? season->Background.PreviewBannerBg.Value : 0);
    }

    Ref<AssetImageLoader> _image = Field("_image");
    std::vector<Ref<SeasonPassTierPreviewSlot>> _slots = Field("_slots");
};

const Registered<SeasonPassPreview> registered;

}  // namespace
}  // namespace Velmora
