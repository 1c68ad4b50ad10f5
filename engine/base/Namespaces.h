// The project's three namespaces. Each sees the names of those below it.
#pragma once

namespace Engine {}

namespace Tessane {  // the framework
using namespace Engine;
}

namespace Velmora {  // the game
using namespace Tessane;
}
