#pragma once
#include "engine/scene/Owner.h"

#include <memory>

namespace Velmora {

namespace Bridge {
class Root;
}

// The service that hands out the game's one root. A full restart clears the root, and never replaces it.
class DataProvider final : public Owner {
public:
    explicit DataProvider(std::shared_ptr<Bridge::Root> root) : Data(std::move(root)) {}

    const std::shared_ptr<Bridge::Root> Data;
};

}  // namespace Velmora
