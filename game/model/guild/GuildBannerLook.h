#pragma once
#include <array>
#include <string>
#include <tuple>

namespace Velmora {

enum class GuildBannerLookElement { None, Icon, IconColor, Crown, Flag, FlagColor, Flag2Color };

}  // namespace Velmora

namespace Velmora::Bridge {

// The six choices that make a guild's banner. A plain value: the banner editor works on a copy.
struct GuildBannerLook {
    int GetElementId(GuildBannerLookElement element) const;      // 0 for None
    bool ChangeElement(GuildBannerLookElement element, int id);  // true if that made a difference
    void Set(const GuildBannerLook& other) { *this = other; }
    bool IsSame(const GuildBannerLook& other) const { return *this == other; }
    bool operator==(const GuildBannerLook&) const = default;

    std::array<int, 6> GetRawData() const;  // in the server's order
    std::string GenerateKey() const;        // "3_1_0_2_5_4": names the drawn banner in caches

    int IconId = 0;
    int IconColorId = 0;
    int CrownId = 0;
    int FlagId = 0;
    int FlagColorId = 0;
    int FlagColor2Id = 0;

    static constexpr auto Positions =
        std::tuple{&GuildBannerLook::IconId, &GuildBannerLook::IconColorId, &GuildBannerLook::CrownId,
                   &GuildBannerLook::FlagId, &GuildBannerLook::FlagColorId, &GuildBannerLook::FlagColor2Id};
};

}  // namespace Velmora::Bridge
