/*
 * Switches a tap catcher on and off as the connection's events demand, and remembers the latest
 * reason so that a caught tap can be explained in the log.
 */
#include "client/shell/start/MessageBlocker.h"

#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "framework/core/Services.h"
#include "framework/net/connection/ConnectionEvents.h"

#include <fmt/format.h>

namespace Velmora {

static const Registered<MessageBlocker> registered{{"OnTapped", &MessageBlocker::OnTapped}};

void MessageBlocker::OnWake() { Listen<MessageEventData>(&MessageBlocker::OnEvent); }

// The last event alone decides: blocks are not counted, so one release ends them however many came
// before.
void MessageBlocker::OnEvent(const MessageEventData& event) {
    _reason = event.Reason;
    _blocker->SetState(event.Block);
    // A double tap asks once, even where the answer comes between its two taps.
    if (event.Block) Input::Current().NoteChangeOf(Scene::Current().Root());
    Services::Log("MESSAGE_BLOCKER")
        .Info(fmt::format("changed blocking state to: {}\nreason: {}", event.Block ? "True" : "False", _reason));
}

void MessageBlocker::OnTapped() {
    Services::Log("MESSAGE_BLOCKER").Info(fmt::format("user input blocked, reason: {}", _reason));
}

}  // namespace Velmora
