#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Routine.h"

namespace Tessane::Model {
class Root;
}

namespace Velmora {

// Calls `action` in the first later frame in which the root's server clock has reached `timestamp`, so never inside
// Run. It asks the clock each frame, and thus follows one that jumps or is set anew. The root must outlive the owner:
//
//     Run(_nextEnd, AtServerTime(_data, end, [this] { ClearCache(); }));
Routine AtServerTime(const Model::Root& root, std::int64_t timestamp, std::function<void()> action);

}  // namespace Velmora
