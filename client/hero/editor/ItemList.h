#pragma once
#include "client/hero/editor/EditorRules.h"
#include "framework/ui/lists/Slots.h"
#include "game/model/player/PlayerMount.h"
#include "game/runtime/rules/PlayerInventory.h"

namespace Velmora {

using SkinList = PlayerInventory::SkinList;

// The player's items of a kind, the best first, and each once for every copy.
SkinList BestFirst(SkinType type, PlayerGender gender, std::optional<std::uint64_t> skinGroupId = {});

// The mount that the player rides until its time is up; id 0 when there is none.
Bridge::PlayerMount RiddenMount();

// Fills a list of BasicHeroLookElement with items, and remembers the entry that the player has chosen.
class ItemList : public Owner {
public:
    void Show(Slots& slots, const SkinList& items, std::uint64_t selectedId, const Callback<EntryKey>& onTap);

    std::optional<EntryKey> Chosen;  // in a list of mounts the one being tried on, never the ridden one

    // ---- In a list of mounts

    Bridge::PlayerMount ShownMount() const;               // the chosen one, or else the ridden one
    void TryOnOrTakeOff(const EntryKey& mount);           // call Show after it
    void ActivateChosenMount(Callback<bool> onAnswered);  // it is tried on until the server has accepted
    bool IsActivating() const { return _activation.IsRunning(); }

private:
    Latest _activation;
};

}  // namespace Velmora
