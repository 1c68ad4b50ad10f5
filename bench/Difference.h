#pragma once
#include <optional>
#include <string>

namespace Tessane {

// The path of the first value in which two trees differ, both given as JSON. The order of members does not count, and
// a line's fighters may stand in a list or under their ids.
std::optional<std::string> FirstDifference(const std::string& one, const std::string& other);

}  // namespace Tessane
