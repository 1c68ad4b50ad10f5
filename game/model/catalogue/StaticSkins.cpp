/*
 * Describes single items and finds them by id, by quality and gender, or by group. The item
 * queries go through a cache that PreloadCache builds in one pass over the catalogue; an update
 * drops it, and the next query builds it again. What IsForGender says of an item also decides
 * which quality lists hold it.
 */
#include "game/model/catalogue/StaticSkins.h"

#include "framework/core/ServiceLocator.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/catalogue/StaticSkinGroups.h"

namespace Velmora::Bridge {

namespace {

// A missing key gives a null pointer or an empty list, depending on the index. The result is a
// copy, so a list stays usable after an update has dropped the cache.
template <class Index>
typename Index::mapped_type FoundOrEmpty(const Index& index, typename Index::key_type key) {
    const auto found = index.find(key);
    return found == index.end() ? typename Index::mapped_type{} : found->second;
}

// Gives 0, which is no asset, while there are no services, no DataProvider or no entry for the
// current season.
std::uint64_t CurrentChestKeyIcon() {
    const auto core = Services::Core();
    const auto provider = core ? core->GetService<DataProvider>() : ServiceHandle<DataProvider>();
    if (!provider) return 0;
    const Root& root = *provider->Data;
    const auto season = root.StaticSeasons.Find(root.Season.No.Value);
    return season ? season->ChestKeyIcon.Value : 0;
}

}  // namespace

void StaticSkin::List(Members& members) {
    members("c1", Color1)("c2", Color2)("fm", AssetMaleId)("ff", AssetFemaleId)("fi", MaleIconId)("ffi", FemaleIconId);
    members("id", Id)("n", Name)("q", Quality)("t", Type)("eskin", AdditionalSkin)("bon_att", AttackBonus);
    members("bon_gift", GiftBonus)("bon_xp", XpBonus)("dur", BonusDuration)("he", HideEars)("sg", SkinGroup);
}

std::string StaticSkin::GetFormattedQuality() const {
    switch (Quality.Value) {
        case 1: return "Common";
        case 2: return "Uncommon";
        case 3: return "Rare";
        case 4: return "Epic";
        default: return "";
    }
}

std::uint64_t StaticSkin::GetAsset(PlayerGender gender) const {
    return gender == PlayerGender::Male ? AssetMaleId.Value : AssetFemaleId.Value;
}

// An item's own gender comes first, then whichever icon exists. With only a female asset, a male
// icon of 0 and a female icon of 8, both genders get 8. If the item has a male asset, a male
// player gets the male icon as it is, even if that is 0.
std::uint64_t StaticSkin::GetIconAsset(PlayerGender gender) const {
    if (Type.Value == SkinType::ChestKey) return CurrentChestKeyIcon();
    const std::uint64_t male = MaleIconId.Value, female = FemaleIconId.Value;
    const std::uint64_t femaleFirst = female != 0 ? female : male, maleFirst = male != 0 ? male : female;
    switch (gender) {
        case PlayerGender::Male: return IsForGender(gender) ? male : femaleFirst;
        case PlayerGender::Female: return IsForGender(gender) ? femaleFirst : maleFirst;
    }
    return male;
}

// Skin colours fit both genders without any asset. Another item with neither asset fits none, so
// it can be found by id and group, but not by quality.
bool StaticSkin::IsForGender(PlayerGender gender) const {
    return Type.Value == SkinType::SkinColor || GetAsset(gender) != 0;
}

// Attack goes before gift and gift before experience: an item with a gift bonus of 2 and an
// experience bonus of 5 gives Gift.
StaticSkin::BonusType StaticSkin::GetBonusType() const {
    if (AttackBonus.Value > 0) return BonusType::Attack;
    if (GiftBonus.Value > 0) return BonusType::Gift;
    return XpBonus.Value > 0 ? BonusType::Xp : BonusType::None;
}

struct StaticSkins::Cache {
    void CacheSkin(const std::shared_ptr<const StaticSkin>& skin) {
        // A later item with the same id replaces the earlier one here, while the lists below keep
        // both.
        ById[skin->Id.Value] = skin;
        if (skin->IsForGender(PlayerGender::Male)) ByQualityMale[skin->Quality.Value].push_back(skin);
        if (skin->IsForGender(PlayerGender::Female)) ByQualityFemale[skin->Quality.Value].push_back(skin);
        // Items without a group are not collected, so asking for group 0 gives an empty list.
        if (skin->SkinGroup.Value != 0) BySkinGroup[skin->SkinGroup.Value].push_back(skin);
    }

    std::unordered_map<std::uint64_t, std::shared_ptr<const StaticSkin>> ById;
    std::unordered_map<int, SkinList> ByQualityMale, ByQualityFemale;
    std::unordered_map<std::uint64_t, SkinList> BySkinGroup;
};

// Does nothing while a cache exists, so each query can call it first. The cache is filled through
// a local pointer because `_cache` only gives const access.
void StaticSkins::PreloadCache() const {
    if (_cache) return;
    auto cache = std::make_shared<Cache>();
    for (const StaticSkin& skin : *this) cache->CacheSkin(Share(skin));
    _cache = std::move(cache);
}

std::shared_ptr<const StaticSkin> StaticSkins::Get(std::uint64_t id) const {
    // Needed before each use of `_cache`, which is null at the start and after every update.
    PreloadCache();
    return FoundOrEmpty(_cache->ById, id);
}

StaticSkins::SkinList StaticSkins::GetAllByQuality(int quality, PlayerGender gender) const {
    PreloadCache();
    return FoundOrEmpty(gender == PlayerGender::Male ? _cache->ByQualityMale : _cache->ByQualityFemale, quality);
}

StaticSkins::SkinList StaticSkins::GetAllBySkinGroup(std::uint64_t skinGroupId) const {
    PreloadCache();
    return FoundOrEmpty(_cache->BySkinGroup, skinGroupId);
}

void StaticSkinGroup::List(Members& members) { members("id", Id)("n", Name)("i", IconAssetId); }

std::shared_ptr<const StaticSkinGroup> StaticSkinGroups::GetOrDefault(std::uint64_t skinGroupId) const {
    return FindIf([&](const StaticSkinGroup& group) { return group.Id.Value == skinGroupId; });
}

}  // namespace Velmora::Bridge
