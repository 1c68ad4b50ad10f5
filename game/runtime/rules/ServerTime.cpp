#include "game/runtime/rules/ServerTime.h"

#include "framework/net/connection/Root.h"

namespace Velmora {

Routine AtServerTime(const Model::Root& root, std::int64_t timestamp, std::function<void()> action) {
    Wait reached([&] { return root.ServerTimestamp.GetCurrentTimestamp() >= timestamp; }, Wait::FirstTest::NextFrame);
    co_await reached;
    action();
}

}  // namespace Velmora
