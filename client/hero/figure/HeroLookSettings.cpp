/*
 * Registers HeroLookItem as an asset kind by means of a static object.
 */
#include "client/hero/figure/HeroLookSettings.h"

#include "engine/content/AssetBundle.h"

namespace Velmora {

static const RegisteredAssetKind<HeroLookItem> registered;

}  // namespace Velmora
