#pragma once
#include "engine/base/Namespaces.h"

#include <string_view>

namespace Velmora {

enum class PlayerGender { Male, Female };
constexpr std::string_view NamesOf(PlayerGender) { return "Male Female"; }

}  // namespace Velmora
