#include "game/model/catalogue/StaticSkins.h"
#include "game/model/player/PlayerSkin.h"
#include "game/model/player/SkinsInventory.h"

#include <algorithm>

namespace Velmora::Bridge {

std::uint64_t PlayerSkin::GetSkinId(SkinType type) const {
    switch (type) {
        case SkinType::SkinColor: return SkinColorId;
        case SkinType::Hair: return HairId;
        case SkinType::FaceAdd: return FaceAddId;
        case SkinType::Eyes: return EyesId;
        case SkinType::Armor: return ArmorId;
        case SkinType::Weapon: return WeaponId;
        default: return 0;
    }
}

std::array<std::uint64_t, 7> PlayerSkin::GetRawData() const {
    return std::apply([this](auto... field) { return std::array{this->*field...}; }, Positions);
}

void PlayerSkin::Load(std::span<const std::uint64_t> data) {
    std::size_t position = 0;
    const auto next = [&] { return position < data.size() ? data[position++] : 0; };
    std::apply([&](auto... field) { ((this->*field = next()), ...); }, Positions);
}

std::uint64_t PlayerSkin::GetAdditionalSkin(const StaticSkins* skins, std::uint64_t baseSkinId) {
    const auto item = skins ? skins->Get(baseSkinId) : nullptr;
    return item ? item->AdditionalSkin.Value : 0;
}

std::array<std::uint64_t, 13> PlayerSkin::GetRawDataWithAdditionalSKins(const StaticSkins* skins) const {
    const auto raw = GetRawData();
    std::array<std::uint64_t, 13> all{};
    const auto additional = std::copy(raw.begin(), raw.end(), all.begin());
    std::transform(raw.begin(), raw.end() - 1, additional,
                   [&](std::uint64_t id) { return GetAdditionalSkin(skins, id); });
    return all;
}

std::string PlayerSkin::GenerateKey(const StaticSkins* skins) const {
    std::string key;
    for (const std::uint64_t value : GetRawDataWithAdditionalSKins(skins)) {
        if (!key.empty()) key += '_';
        key += std::to_string(value);
    }
    return key;
}

void Skin::List(Members& members) { members("c", Amount); }

std::int64_t SkinsInventory::GetAmount(const StaticSkins& skins, SkinType type) const {
    std::int64_t amount = 0;
    for (const auto& [id, owned] : *this) {
        const auto item = skins.Get(id);
        if (item && item->Type.Value == type && owned->Amount.Value > 0) amount += owned->Amount.Value;
    }
    return amount;
}

std::vector<std::shared_ptr<Skin>> SkinsInventory::GetAll(const StaticSkins& skins, PlayerGender gender) const {
    return FindAll([&](const Skin& owned) {
        const auto item = skins.Get(owned.Id);
        return item && item->IsForGender(gender);
    });
}

}  // namespace Velmora::Bridge
