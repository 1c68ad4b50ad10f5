/*
 * Looks up items in the catalogue and counts a player's copies, which are kept by item id in the
 * player's own document.
 */
#include "localserver/subjects/hero/Items.h"

#include "localserver/world/World.h"

namespace Server {

const Document& ItemOf(const World& world, ItemId id) {
    // Static, so that the reference given for an unknown item stays valid.
    static const Document none;
    for (const auto& item : ListIn(world.StaticData, "static_skins"))
        if (item.at("id") == id) return item.as_object();
    return none;
}

std::int64_t CopiesOf(const Player& player, ItemId id) {
    return NumberIn(DocumentIn(player.Own["player_skins"], Key(id)), "c");
}

bool HasItem(const World& world, const Player& player, ItemId id) {
    const Document& item = ItemOf(world, id);
    // An unknown item has no "q" either and would otherwise pass as free.
    return !item.empty() && (NumberIn(item, "q") == 0 || CopiesOf(player, id) > 0);
}

void AddCopies(Player& player, ItemId id, std::int64_t count, Document& answer) {
    // There is no lower limit, so callers check CopiesOf before they take any away.
    const Document owned{{"Id", id}, {"c", CopiesOf(player, id) + count}};
    player.Own["player_skins"][Key(id)] = owned;
    DocumentAt(answer, "player_skins")[Key(id)] = owned;
}

}  // namespace Server
