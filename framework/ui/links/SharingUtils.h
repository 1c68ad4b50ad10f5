#pragma once
#include <string>

namespace Tessane {

// The message waits in the clipboard. The game tells the player so.
struct SharedThroughClipboardEvent {};

namespace SharingUtils {

// A desktop has no share chooser: the message goes to the clipboard. Neither text may be empty.
void Share(const std::string& title, const std::string& message);

}  // namespace SharingUtils

}  // namespace Tessane
