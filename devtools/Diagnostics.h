#pragma once

namespace Velmora {

// Call this after the product's scene is loaded. It adds error reports in every build, and the developer's scene in a
// developer build. The product's scene cannot name these components, since it is also played without this layer.
void LoadDiagnostics();

}  // namespace Velmora
