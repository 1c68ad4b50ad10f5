#pragma once

namespace Tessane {

struct DevTools {
    static constexpr bool Enabled = DEVELOPER_BUILD;
};

}  // namespace Tessane
