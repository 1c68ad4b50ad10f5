#pragma once
#include <cstdint>

namespace Velmora {

namespace Bridge {
class Battle;
}

enum class LineState {
    Unknown,   // the server has not told of its battle, or no longer does
    Upcoming,  // its battle has not begun
    Open,
    TimeIsUp,  // by the clock; the server has yet to finish it
    Finished   // by the server
};

LineState LineStateOf(const Bridge::Battle* battle, int lineIndex, std::int64_t now);  // the battle may be null
constexpr bool HasTimeLeft(LineState line) { return line == LineState::Upcoming || line == LineState::Open; }

}  // namespace Velmora
