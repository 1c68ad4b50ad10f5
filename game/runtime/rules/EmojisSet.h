#pragma once
#include "framework/core/log/ILogger.h"
#include "game/runtime/EmojiSlotData.h"

namespace Velmora {

class LocalDataManager;
class PlayerInventory;

// The quick emojis of the battle screens. They are kept on the device, for each player; the server never hears of them.
// A slot that changes raises SelectedEmojisChangedEvent.
class EmojisSet {
public:
    EmojisSet(LocalDataManager& localDataManager, LoggerWrapper logger, const PlayerInventory& playerInventory);

    EmojiSlots GetCurrentEmojis() const;
    EmojiSlotData GetEmojiAtIndex(int index) const;  // throws std::invalid_argument if there is no such slot

    void AddEmoji(std::uint64_t skinId, int index);  // any item that the player has; 0 empties the slot
    void RemoveEmoji(int index);

private:
    void Put(std::optional<std::uint64_t> skinId, int index);

    LocalDataManager& _localDataManager;
    const LoggerWrapper _logger;
    const PlayerInventory& _playerInventory;
};

}  // namespace Velmora
