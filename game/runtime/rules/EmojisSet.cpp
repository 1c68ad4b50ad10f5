/*
 * Reads and changes the emoji slots that LocalDataManager stores; this class has no copy of its
 * own. Adding and removing check their arguments and then meet in Put, which writes the whole set
 * back and announces the slot. A bad index is only logged when changing a slot, but reading one
 * throws, since there is no slot to return.
 */
#include "game/runtime/rules/EmojisSet.h"

#include "framework/core/ServiceLocator.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/rules/PlayerInventory.h"

namespace Velmora {

namespace {

bool IsSlot(int index) { return index >= 0 && index < AmountOfEmojisInSet; }

std::string OutOfBounds(const std::string& verb, int index) {
    return "Tried to " + verb + " emoji but index was outside of emojis set bounds: " + std::to_string(index);
}

}  // namespace

EmojisSet::EmojisSet(LocalDataManager& localDataManager, LoggerWrapper logger, const PlayerInventory& playerInventory)
    : _localDataManager(localDataManager), _logger(std::move(logger)), _playerInventory(playerInventory) {}

EmojiSlots EmojisSet::GetCurrentEmojis() const { return _localDataManager.SelectedEmojis.Get(); }

EmojiSlotData EmojisSet::GetEmojiAtIndex(int index) const {
    if (IsSlot(index)) return GetCurrentEmojis()[index];
    const std::string problem = OutOfBounds("access", index);
    _logger.Error(problem);
    throw std::invalid_argument(problem);
}

void EmojisSet::AddEmoji(std::uint64_t skinId, int index) {
    if (!IsSlot(index)) return _logger.Warning(OutOfBounds("add", index));
    // Must come before the inventory check, because 0 stands for an empty slot and not for an item
    // that the player could have.
    if (skinId == 0) return RemoveEmoji(index);
    if (!_playerInventory.HasSkin(skinId))
        return _logger.Warning("Player does not have emoji passed to emojis set, id: " + std::to_string(skinId));
    Put(skinId, index);
}

void EmojisSet::RemoveEmoji(int index) {
    if (!IsSlot(index)) return _logger.Warning(OutOfBounds("remove", index));
    Put(std::nullopt, index);
}

// The callers must have checked the index. Nothing stops the same emoji from being in two slots.
void EmojisSet::Put(std::optional<std::uint64_t> skinId, int index) {
    EmojiSlots slots = GetCurrentEmojis();
    // An unchanged slot causes neither a write nor an event.
    if (slots[index].SkinId == skinId) return;
    slots[index] = {skinId, index};
    // Stored before the event is raised, so that a listener that calls GetCurrentEmojis gets the
    // new set.
    _localDataManager.SelectedEmojis.Set(slots);
    Services::Core()->EventsHub.Rise(SelectedEmojisChangedEvent{index});
}

}  // namespace Velmora
