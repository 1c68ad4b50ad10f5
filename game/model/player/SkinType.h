#pragma once
#include "engine/base/Namespaces.h"

#include <string_view>

namespace Velmora {

// The kind of an item of the catalogue.
enum class SkinType {
    None,
    SkinColor,
    Hair,
    FaceAdd,
    Eyes,
    Armor,
    Weapon,
    Mount,
    ChestKey,
    ExtraSkin,
    EventChestKey,
    Emoji
};
constexpr std::string_view NamesOf(SkinType) {
    return "None SkinColor Hair FaceAdd Eyes Armor Weapon Mount ChestKey ExtraSkin EventChestKey Emoji";
}

}  // namespace Velmora
