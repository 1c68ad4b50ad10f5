#pragma once
#include <string>
#include <string_view>

namespace Tessane {

// The text for the log: each value that logs a player in or proves a purchase has become "***". The text need not be
// readable JSON; a value that is cut off is masked to the end.
std::string MaskSecrets(std::string_view text);

}  // namespace Tessane
