#pragma once
#include <string_view>

namespace Tessane::TessaneConstants {

inline constexpr std::string_view NAME = "tessane";
inline constexpr std::string_view LOG_PATH = "tessane/logs";
inline constexpr std::string_view ENCODING = "UTF-8";
inline constexpr std::string_view ENCODER_REPLACEMENT_FALLBACK = "|";  // in place of what cannot be encoded

}  // namespace Tessane::TessaneConstants
