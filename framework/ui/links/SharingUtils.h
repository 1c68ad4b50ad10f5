#pragma once
#include <string>

namespace Tessane::SharingUtils {

// A desktop has no share chooser: the message goes to the clipboard. Neither text may be empty.
void Share(const std::string& title, const std::string& message);

}  // namespace Tessane::SharingUtils
