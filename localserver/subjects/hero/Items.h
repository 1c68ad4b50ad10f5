// The catalogue of items, "static_skins", and the copies that a player owns.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

using ItemId = std::int64_t;

// The "t" of an item. A look has one of each of the first six, in this order, and then the gender.
enum ItemType {
    SkinColorItem = 1,
    HairItem,
    FaceItem,
    EyesItem,
    ArmorItem,
    WeaponItem,
    MountItem,
    KeyItem,
    ExtraItem,
    EventKeyItem
};

const Document& ItemOf(const World& world, ItemId id);  // empty for an unknown one

std::int64_t CopiesOf(const Player& player, ItemId id);
bool HasItem(const World& world, const Player& player, ItemId id);  // has a copy of it, or it is free
// A negative count takes copies away. The answer's "player_skins" tells what the player has afterwards.
void AddCopies(Player& player, ItemId id, std::int64_t count, Document& answer);

}  // namespace Server
