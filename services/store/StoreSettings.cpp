/*
 * Registers StoreSettings under its content path as static objects are constructed.
 */
#include "services/store/StoreSettings.h"

#include "engine/content/Resources.h"

namespace Velmora {

static const RegisteredSettings<StoreSettings> registered{"Tessane/StoreSettings"};

}  // namespace Velmora
