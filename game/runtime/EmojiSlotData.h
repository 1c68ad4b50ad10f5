#pragma once
#include "engine/base/Namespaces.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>

namespace Velmora {

namespace Bridge {
class StaticSkin;
}

// One of the places for the emojis that the player takes into battle, as it is stored on the device.
struct EmojiSlotData {
    bool IsEmpty() const { return !SkinId; }
    std::shared_ptr<const Bridge::StaticSkin> Skin() const;  // from the DataProvider's catalogue; or null
    bool operator==(const EmojiSlotData&) const = default;

    static void List(auto member) {
        member("SkinId", &EmojiSlotData::SkinId);
        member("Index", &EmojiSlotData::Index);
    }

    std::optional<std::uint64_t> SkinId;
    int Index = 0;
};

inline constexpr int AmountOfEmojisInSet = 8;
using EmojiSlots = std::array<EmojiSlotData, AmountOfEmojisInSet>;

// The set of a player who has not chosen yet: the emojis that everybody has, then empty slots.
EmojiSlots GenerateEmptySet();

}  // namespace Velmora
