// The two models of a chest, each a bundle, and their loaders.
#pragma once
#include "engine/motion/Animator.h"
#include "framework/assets/BundleLoader.h"
#include "game/model/catalogue/StaticChests.h"

namespace Velmora {

using CatalogueChest = std::shared_ptr<const Bridge::StaticChest>;  // may be null

// Marks the root of the still model.
class Chest : public Component {};

// The root of the model that opens. Its clip calls OpeningChest, and later ShowRewards.
class AnimatedChest : public Component {
public:
    void Open(bool isMultiple) { StartOpenClip(*_animator, isMultiple); }
    void OpeningChest() { OpeningChestAction(); }
    void ShowRewards() { ShowRewardsAction(); }

    static void StartOpenClip(Animator& animator, bool isMultiple);  // the places of the rewards have such a clip too

    Callback<> OpeningChestAction, ShowRewardsAction;

private:
    Ref<Animator> _animator = Field("_animator", SameObject);
};

class ChestLoader : public BundleLoader<CatalogueChest, Chest> {
    std::uint64_t GetFileId(const CatalogueChest& chest) const override {
        return chest ? chest->ChestPreviewAssetId.Value : 0;
    }
    void SetupBundle(const CatalogueChest&, Chest&) override {}
};

class AnimatedChestLoader : public BundleLoader<CatalogueChest, AnimatedChest> {
    std::uint64_t GetFileId(const CatalogueChest& chest) const override {
        return chest ? chest->ChestAnimationId.Value : 0;
    }
    void SetupBundle(const CatalogueChest&, AnimatedChest&) override {}
};

}  // namespace Velmora
