#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Tessane {

class IAnrSaver {
public:
    virtual ~IAnrSaver() = default;
    // Writes a freeze report on the calling thread, and gives its path. None when nothing was stored.
    virtual std::optional<std::string> SaveAnr(std::string_view folder) = 0;
};

}  // namespace Tessane
