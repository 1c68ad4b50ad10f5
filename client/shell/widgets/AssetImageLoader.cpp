#include "client/shell/widgets/AssetImageLoader.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<AssetImageLoader> registered;

}  // namespace Velmora
