#pragma once
#include "game/model/player/PlayerGender.h"
#include "game/model/player/SkinType.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <tuple>

namespace Velmora::Bridge {

class StaticSkins;

// A hero's look: the ids of the items that the hero wears, 0 for none. The tree holds it as a Primitive<PlayerSkin>, so
// each update replaces all of it.
struct PlayerSkin {
    std::uint64_t SkinColorId = 0, HairId = 0, FaceAddId = 0, EyesId = 0, ArmorId = 0, WeaponId = 0;
    std::uint64_t Gender = 0;  // any other value is female

    static constexpr auto Positions =
        std::tuple{&PlayerSkin::SkinColorId, &PlayerSkin::HairId,   &PlayerSkin::FaceAddId, &PlayerSkin::EyesId,
                   &PlayerSkin::ArmorId,     &PlayerSkin::WeaponId, &PlayerSkin::Gender};

    bool operator==(const PlayerSkin&) const = default;

    std::uint64_t GetSkinId(SkinType type) const;  // 0 for what is not worn, such as a mount
    PlayerGender GetGender() const { return Gender == 0 ? PlayerGender::Male : PlayerGender::Female; }

    std::array<std::uint64_t, 7> GetRawData() const;  // in the order of Positions
    void Load(std::span<const std::uint64_t> data);   // the reverse; what is missing becomes 0

    // The item that is drawn along with another one, or 0. Here and below the catalogue may be null.
    static std::uint64_t GetAdditionalSkin(const StaticSkins* skins, std::uint64_t baseSkinId);
    // The raw data, then the additional items of its first six.
    std::array<std::uint64_t, 13> GetRawDataWithAdditionalSKins(const StaticSkins* skins) const;
    // Those numbers joined by "_": looks with the same key are drawn the same.
    std::string GenerateKey(const StaticSkins* skins) const;
};

}  // namespace Velmora::Bridge
