// What the name of an asset file says. In full it reads
// "<i_, a_ or null_><version>_<bundle>__<asset>_<md5>.<extension>"; only the bundle's name is always there.
#pragma once

#include <optional>
#include <string>

namespace Tessane::AssetNameRules {

// The 32 lower-case digits that the MD5 of the file must have.
std::optional<std::string> GetHash(const std::string& fileName);

// Without ".client3d" and the hash. Any other extension stays.
std::string RemoveHashAndBundleSuffix(const std::string& fileName);

// "<bundle>" or "<bundle>__<asset>": also without the kind and the version in front.
std::string GetAssetBundleName(const std::string& fileName);

}  // namespace Tessane::AssetNameRules
