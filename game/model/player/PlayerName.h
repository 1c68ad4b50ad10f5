#pragma once
#include "engine/base/Namespaces.h"

#include <string>

namespace Velmora {

// A hero's name as it is shown. The server calls its stand-in heroes "Dummy", which is translated; without the
// localisation service they have an empty name.
std::string ShownPlayerName(const std::string& sentName);

}  // namespace Velmora
