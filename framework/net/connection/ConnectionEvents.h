// What the connection raises on the events hub, besides the game states and the root's changed members.
#pragma once
#include "engine/base/Names.h"
#include "engine/base/Namespaces.h"

namespace Tessane {

struct NetworkStatusEvent {
    enum class StatusType { Unknown, Connected, Error, ServerDown };
    friend constexpr std::string_view NamesOf(StatusType) { return "Unknown Connected Error ServerDown"; }

    std::string ToString() const { return "NetworkStatusEvent Status:" + NameOf(Status); }

    StatusType Status = StatusType::Unknown;  // Connected also with each request that goes out
};

// Whether the player's input is to be blocked. Comes after every answer, also when nothing has changed.
struct MessageEventData {
    bool Block = false;
    std::string Reason;
};

// All requests were dropped, and will never call back. Whoever shows "waiting" listens to it.
struct WebSocketClientRecreateEventData {};

// A text for the player.
struct ErrorEventData {
    std::string Message;
};

}  // namespace Tessane
