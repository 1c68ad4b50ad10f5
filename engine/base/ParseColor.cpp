#include "engine/base/ParseColor.h"

#include <charconv>
#include <cstdint>

namespace Engine {

std::optional<Color> ParseColor(std::string_view text) {
    if (!text.starts_with('#')) return std::nullopt;
    text.remove_prefix(1);
    const int digits = static_cast<int>(text.size());
    std::uint32_t number = 0;
    if ((digits != 3 && digits != 4 && digits != 6 && digits != 8) ||
        std::from_chars(text.data(), text.data() + digits, number, 16).ptr != text.data() + digits)
        return std::nullopt;

    const int bits = digits > 4 ? 8 : 4, channels = digits * 4 / bits;
    const std::uint32_t full = (1u << bits) - 1;
    const auto share = [&](int channel) {
        return channel < channels ? static_cast<float>(number >> (channels - 1 - channel) * bits & full) / full : 1;
    };
    return Color{share(0), share(1), share(2), share(3)};
}

}  // namespace Engine
