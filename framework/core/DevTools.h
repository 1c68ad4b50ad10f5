#pragma once

namespace Tessane {

struct DevTools {
    static inline bool Enabled = DEVELOPER_BUILD;  // only a test sets it, before the start
};

}  // namespace Tessane
