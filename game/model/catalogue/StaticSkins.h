#pragma once
#include "framework/net/mirror/Tree.h"
#include "game/model/player/PlayerGender.h"
#include "game/model/player/SkinType.h"

namespace Velmora::Bridge {

// Anything that a hero can wear or own: hair, armour, a mount, a chest key, an emoji. An asset id of 0 is no asset.
class StaticSkin : public Entity {
public:
    enum class BonusType { None, Attack, Gift, Xp };

    std::string GetFormattedQuality() const;  // "Common" to "Epic"; empty for the basic items
    std::uint64_t GetAsset(PlayerGender gender) const;
    // May fall back on the other gender's icon. A chest key shows the current season's icon, which it gets from the
    // DataProvider.
    std::uint64_t GetIconAsset(PlayerGender gender) const;
    bool IsForGender(PlayerGender gender) const;
    BonusType GetBonusType() const;  // the first that it has

    Primitive<std::string> Color1, Color2;  // as in HTML
    Primitive<std::uint64_t> AssetMaleId, AssetFemaleId, MaleIconId, FemaleIconId;
    Primitive<std::uint64_t> Id;
    Primitive<std::string> Name;
    Primitive<int> Quality;  // 1 to 4; 0 for the basic items
    Primitive<SkinType> Type;
    Primitive<std::uint64_t> AdditionalSkin;  // another item that is drawn with it, such as the back of an armour
    Primitive<float> AttackBonus, GiftBonus, XpBonus;
    Primitive<std::int64_t> BonusDuration;  // hours
    Primitive<bool> HideEars;
    Primitive<std::uint64_t> SkinGroup;  // 0: in none

protected:
    void List(Members& members) override;
};

// The catalogue of items. It has thousands, so the first question after a change indexes them.
class StaticSkins : public Array<StaticSkin> {
public:
    using SkinList = std::vector<std::shared_ptr<const StaticSkin>>;  // in the catalogue's order

    std::shared_ptr<const StaticSkin> Get(std::uint64_t id) const;  // or null; the later one, if two share the id
    SkinList GetAllByQuality(int quality, PlayerGender gender) const;
    SkinList GetAllBySkinGroup(std::uint64_t skinGroupId) const;
    void PreloadCache() const;

protected:
    void OnUpdate(Change) override { _cache.reset(); }

private:
    struct Cache;
    mutable std::shared_ptr<const Cache> _cache;
};

}  // namespace Velmora::Bridge
