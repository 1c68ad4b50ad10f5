/*
 * Puts a requested action off by one frame, and lets a newer request of the same type in the same
 * frame take its place.
 */
#include "client/shell/widgets/EventThrottler.h"

#include "engine/base/Names.h"
#include "engine/scene/Time.h"
#include "framework/core/Services.h"

#include <fmt/format.h>

namespace Velmora {

static Routine CallNextFrame(Callback<> action) {
    co_await Frames(1);
    action();
}

void EventThrottler::Request(const std::type_info& type, Callback<> action) {
    Pending& pending = _pending[type];
    if (pending.Frame == Time::Frame() && pending.Call.IsRunning())
        Services::Log().Info(fmt::format("Throttling event {}", ShortNameOf(type)));
    else
        pending = {{}, Time::Frame()};  // the call of an earlier frame still comes
    // A repeated request starts over in the same Latest, so the last action asked for in the frame
    // is the one that runs.
    Run(pending.Call, CallNextFrame(std::move(action)));
}

}  // namespace Velmora
