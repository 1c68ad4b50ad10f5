/*
 * Decides whether a row offers to pin or to unpin its message, and sends the request. Setup sets
 * the two switches from the row's message, the pinned message in the model and the player's rank.
 * The two actions test the same conditions again when they are called, since the pin or the rank
 * may have changed after Setup. They leave the switches as they are.
 */
#include "client/guild/chat/MyChatSlot.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

using GameServices::Data;

namespace {

const Registered<MyChatSlot> registered{{"PinMessage", &MyChatSlot::PinMessage},
                                        {"UnpinMessage", &MyChatSlot::UnpinMessage}};

bool AmIGuildMaster() { return Data() && Data()->Player.AmIGuildMaster(Data()->Guilds); }

bool IsMasterToAll(const ChatMessage& entry) { return entry && entry->Type.Value == ChatMessageType::GmAll; }

// Messages are matched by their timestamp alone. Without data or a pinned message, nothing counts
// as pinned.
bool IsPinned(const Bridge::ChatEntry& entry) {
    const ChatMessage pinned = Data() ? Data()->ChatPinnedMessage.Get() : nullptr;
    return pinned && pinned->Id.TimestampNano == entry.Id.TimestampNano;
}

}  // namespace

void MyChatSlot::Setup(const ChatMessage& entry, std::int64_t myGuildId, Callback<> beforeOpenMenu) {
    // The tests below read Entry, which this method does not set itself, so the base comes first.
    ChatSlot::Setup(entry, myGuildId, std::move(beforeOpenMenu));
    _pinMessageSwitch->SetState(CanBePinned() && AmIGuildMaster());
    _pinnedMessageSwitch->SetState(CanBeUnpinned() && AmIGuildMaster());
}

// Empty when the row's template has no such button, as the field is optional.
std::optional<Vector2> MyChatSlot::GmPinButtonPosition() const {
    return _pinButtonRect ? std::optional(_pinButtonRect->WorldPosition()) : std::nullopt;
}

bool MyChatSlot::CanBePinned() const { return IsMasterToAll(Entry) && !IsPinned(*Entry); }

bool MyChatSlot::CanBeUnpinned() const { return IsMasterToAll(Entry) && IsPinned(*Entry); }

void MyChatSlot::PinMessage() {
    if (CanBePinned() && AmIGuildMaster()) GameServices::Game()->GuildActions.PinMessage(Entry->Id.TimestampNano, true);
}

void MyChatSlot::UnpinMessage() {
    if (CanBeUnpinned() && AmIGuildMaster())
        GameServices::Game()->GuildActions.PinMessage(Entry->Id.TimestampNano, false);
}

}  // namespace Velmora
