#pragma once
#include "engine/base/Namespaces.h"

#include <array>
#include <compare>
#include <optional>
#include <string>
#include <string_view>

namespace Velmora {

// Two to four numbers, compared from the left. One that is missing is lower than any that is there: 1.0 < 1.0.0.
struct VersionNumber {
    static constexpr int Missing = -1;

    static std::optional<VersionNumber> Parse(std::string_view text);  // "1.0.1.180"
    auto operator<=>(const VersionNumber&) const = default;

    std::array<int, 4> Numbers{0, 0, Missing, Missing};
};

// The version of this build.
namespace GameVersion {

inline constexpr std::string_view VERSION = "1.0.1";
inline constexpr int BUILD_NUMBER = 180;
inline constexpr std::string_view GIT_BRANCH = "release/1.0";
inline constexpr std::string_view MASTER_BRANCH = "master";

const VersionNumber& Version();
std::string VersionString();  // all four numbers, as the server and the player get it

constexpr std::string_view GetVersionWithoutBuildNumber() { return VERSION; }
constexpr int GetBuildNumber() { return BUILD_NUMBER; }
constexpr std::string_view GetBuildBranch() { return GIT_BRANCH; }
constexpr bool IsMasterBranch() { return GIT_BRANCH == MASTER_BRANCH; }

}  // namespace GameVersion

}  // namespace Velmora
