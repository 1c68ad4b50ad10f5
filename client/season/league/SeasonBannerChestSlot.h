#pragma once
#include "framework/assets/BundleLoader.h"
#include "game/model/catalogue/StaticChests.h"

namespace Velmora {

namespace Bridge {
class SeasonChest;
}  // namespace Bridge
class SeasonHeader;

// The root of a chest's own banner, which comes as a bundle. Its countdown is the season's, not the chest's.
class SeasonBannerChestSlot : public Component {
public:
    void Setup(std::shared_ptr<const Bridge::SeasonChest> seasonChest);
    void OnClickOpenChest();

private:
    Ref<SeasonHeader> _header = Field("_header", SameObject);

    std::shared_ptr<const Bridge::SeasonChest> _seasonChest;
};

// The screen sets the slot up, since a chest of the catalogue doesn't know its season.
class SeasonBannerChestSlotLoader
    : public BundleLoader<std::shared_ptr<const Bridge::StaticChest>, SeasonBannerChestSlot> {
    std::uint64_t GetFileId(const std::shared_ptr<const Bridge::StaticChest>& chest) const override {
        return chest ? chest->SeasonBannerChestId.Value : 0;
    }
    void SetupBundle(const std::shared_ptr<const Bridge::StaticChest>&, SeasonBannerChestSlot&) override {}
};

}  // namespace Velmora
