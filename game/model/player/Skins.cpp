#include "game/model/player/PlayerSkin.h"
#include "game/model/player/SkinsInventory.h"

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

void Skin::List(Members& members) { members("c", Amount); }

}  // namespace Velmora::Bridge
