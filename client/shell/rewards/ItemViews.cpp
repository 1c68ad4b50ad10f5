/*
 * Turns a reward's config into what the views and their add-ons show. Skins go through the helpers
 * at the top: the config gives an id, the id finds the catalogue entry, and that entry gives icon,
 * gender, type and quality. A view fills its own widgets first and then passes the config on to
 * its add-ons. Nothing here is kept between calls, so a change in the player's data shows after
 * the next Setup.
 */
#include "client/shell/rewards/ItemViews.h"

#include "client/shell/GameServices.h"
#include "client/shell/widgets/AssetImageLoader.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerInventory.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr int LegendaryQuality = 4;

const SkinItemConfig* AsSkin(const ItemConfig* config) { return dynamic_cast<const SkinItemConfig*>(config); }

// Zero stands for null and for rewards that are not skins.
std::uint64_t SkinIdOf(const ItemConfig* config) { return AsSkin(config) ? AsSkin(config)->Id() : 0; }

// Null while there is no game data, so a caller that gets a skin knows that the data is there too.
std::shared_ptr<const Bridge::StaticSkin> CatalogueSkinOf(const ItemConfig* config) {
    const auto data = GameServices::Data();
    return data ? data->StaticSkins.Get(SkinIdOf(config)) : nullptr;
}

SkinSlot::GenderMark GenderMarkOf(const Bridge::StaticSkin& skin) {
    using enum SkinSlot::GenderMark;
    const bool isForMale = skin.IsForGender(PlayerGender::Male);
    // Equal answers, both yes or both no, need no mark. A skin for men alone gives true and false,
    // and so MaleOnly.
    if (isForMale == skin.IsForGender(PlayerGender::Female)) return None;
    return isForMale ? MaleOnly : FemaleOnly;
}

// The points between the two bounds of the player's level: with 1000 and 1500 it is 500. Until
// both have arrived it is 0.
float LevelSize() {
    const auto data = GameServices::Data();
    if (!data || !data->Player.XpForNextLevel.Present() || !data->Player.XpForCurrentLevel.Present()) return 0;
    return static_cast<float>(data->Player.XpForNextLevel.Value - data->Player.XpForCurrentLevel.Value);
}

}  // namespace

// ---- Views

static const Registered<EnergyItem> energyItem;
static const Registered<GemItem> gemItem;
static const Registered<AttackPointsItem> attackPointsItem;
static const Registered<SeasonPointsItem> seasonPointsItem;
static const Registered<XpItem> xpItem;
static const Registered<SkinSlot> skinSlot;

// A share is converted with the level as it is now, and the text does not follow later level
// changes. A config of neither kind leaves the old text standing.
void XpItem::Setup(const ItemConfig* config) {
    if (const auto* points = dynamic_cast<const XpItemConfig*>(config))
        _amount->SetText(points->Amount);
    else if (const auto* share = dynamic_cast<const XpPercentItemConfig*>(config))
        _amount->SetText(share->Percent / 100 * LevelSize());
    SetupExtensions(config);
}

bool XpItem::IsValid(const ItemConfig* config) const {
    return config && (config->As<XpItemConfig>() || config->As<XpPercentItemConfig>());
}

void SkinSlot::Setup(const ItemConfig* config) {
    const SkinItemConfig* own = AsSkin(config);
    const auto skin = CatalogueSkinOf(own);
    _genderSwitch->SetState(skin ? GenderMarkOf(*skin) : GenderMark::None);
    // Data() needs no check of its own: a skin was found, so CatalogueSkinOf has just seen the
    // data.
    _icon->Setup(skin ? skin->GetIconAsset(GameServices::Data()->Player.Gender()) : 0);
    // Three pieces read "x3"; a single one has no text.
    _amount->SetText(own && own->Amount > 1 ? fmt::format("x{}", own->Amount) : "");
    Object().SetActive(skin != nullptr);
    // The add-ons get the narrowed pointer, so another kind of reward reaches them as null.
    SetupExtensions(own);
}

bool SkinSlot::IsValid(const ItemConfig* config) const { return AsSkin(config); }

// ---- Add-ons

class ItemIsDuplicateExtension : public ItemExtension {
    void Setup(const ItemConfig* config) override { _duplicateSwitch->SetState(config && config->Duplicate); }
    Ref<MultiSwitch> _duplicateSwitch = Field("_duplicateSwitch");
};
static const Registered<ItemIsDuplicateExtension> isDuplicate;

class ItemIsTakenExtension : public ItemExtension {
    void Setup(const ItemConfig* config) override { _takenSwitch->SetState(config && config->IsTaken); }
    Ref<MultiSwitch> _takenSwitch = Field("_takenSwitch");
};
static const Registered<ItemIsTakenExtension> isTaken;

class ItemIsOwnedExtension : public ItemExtension {
    void Setup(const ItemConfig* config) override {
        const auto game = GameServices::Game();
        // Without a running game nothing counts as owned. Collected types are ruled out before the
        // inventory is asked.
        _ownedSwitch->SetState(game && !IsCollected(config) && game->PlayerInventory().HasSkin(SkinIdOf(config)));
    }
    // Players collect these: another one is worth as much as the first.
    static bool IsCollected(const ItemConfig* config) {
        using enum SkinType;
        const auto skin = CatalogueSkinOf(config);
        // A skin that the catalogue lacks has type None, so it is not taken for a collected one.
        const SkinType type = skin ? skin->Type.Value : None;
        return type == Mount || type == ChestKey || type == EventChestKey;
    }

    Ref<MultiSwitch> _ownedSwitch = Field("_ownedSwitch");
};
static const Registered<ItemIsOwnedExtension> isOwned;

class ItemIsLegendaryExtension : public ItemExtension {
    void Setup(const ItemConfig* config) override {
        const auto skin = CatalogueSkinOf(config);
        // Qualities above the threshold count as well: 4 and 5 switch it on, 3 does not.
        _switch->SetState(skin && skin->Quality.Value >= LegendaryQuality);
    }
    Ref<MultiSwitch> _switch = Field("_switch");
};
static const Registered<ItemIsLegendaryExtension> isLegendary;

// Other kinds of reward leave the switch as it is, so it belongs inside the skin's view.
class ItemSkinTypeExtension : public ItemExtension {
    void Setup(const ItemConfig* config) override {
        if (!AsSkin(config)) return;
        const auto skin = CatalogueSkinOf(config);
        // An unlisted skin resets the switch to None, unlike a reward of another kind.
        _skinTypeSwitch->SetState(skin ? skin->Type.Value : SkinType::None);
    }
    Ref<MultiSwitch> _skinTypeSwitch = Field("_skinTypeSwitch");
};
static const Registered<ItemSkinTypeExtension> skinType;

}  // namespace Velmora
