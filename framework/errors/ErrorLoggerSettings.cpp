/*
 * Registers the error logger's settings under their content path at start-up.
 */
#include "framework/errors/ErrorLoggerSettings.h"

#include "engine/content/Resources.h"

namespace Tessane {

static const RegisteredSettings<ErrorLoggerSettings> registered{"Tessane/ErrorLoggerSettings"};

}  // namespace Tessane
