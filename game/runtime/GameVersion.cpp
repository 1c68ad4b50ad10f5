/*
 * Turns dotted text into comparable numbers, and gets this build's own version by parsing the same
 * string that is sent out.
 */
#include "game/runtime/GameVersion.h"

#include "framework/core/utils/Converter.h"

#include <fmt/format.h>

namespace Velmora {

std::optional<VersionNumber> VersionNumber::Parse(std::string_view text) {
    if (text.find('.') == text.npos) return std::nullopt;
    VersionNumber version;
    for (int& number : version.Numbers) {
        const std::size_t point = text.find('.');
        number = Converter::FromText<int>(text.substr(0, point)).value_or(Missing);
        // A piece that is no number became Missing, so it is refused here like a negative one.
        if (number < 0) return std::nullopt;
        if (point == text.npos) return version;
        text.remove_prefix(point + 1);
    }
    // Reached only when a fifth piece follows.
    return std::nullopt;
}

const VersionNumber& GameVersion::Version() {
    static const VersionNumber version = VersionNumber::Parse(VersionString()).value();
    return version;
}

std::string GameVersion::VersionString() { return fmt::format("{}.{}", VERSION, BUILD_NUMBER); }

}  // namespace Velmora
