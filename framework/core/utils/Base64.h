// Bytes as text, and back. Any thread may call these.
#pragma once
#include <string>
#include <string_view>

namespace Tessane::Base64 {

std::string Encode(std::string_view bytes);
std::string Decode(std::string_view text);  // empty when it is no Base64

}  // namespace Tessane::Base64
