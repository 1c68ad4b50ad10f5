#include "framework/assets/AssetNameRules.h"

#include <regex>
#include <string_view>

namespace Tessane::AssetNameRules {

namespace {

constexpr std::string_view BundleSuffix = ".client3d";

const std::regex Version4Regex(R"(^\d+\.\d+\.\d+\.\d+_)");
const std::regex Version3Regex(R"(^\d+\.\d+\.\d+_)");
const std::regex HashGroupRegex("_([a-f0-9]{32})");

}  // namespace

std::optional<std::string> GetHash(const std::string& fileName) {
    std::smatch match;
    if (!std::regex_search(fileName, match, HashGroupRegex)) return std::nullopt;
    return match.str(1);
}

std::string RemoveHashAndBundleSuffix(const std::string& fileName) {
    std::string name = fileName;
    for (auto at = name.find(BundleSuffix); at != std::string::npos; at = name.find(BundleSuffix, at))
        name.erase(at, BundleSuffix.size());
    return std::regex_replace(name, HashGroupRegex, "");
}

std::string GetAssetBundleName(const std::string& fileName) {
    std::string name = RemoveHashAndBundleSuffix(fileName);
    if (name.starts_with("i_") || name.starts_with("a_") || name.starts_with("null_"))
        name.erase(0, name.find('_') + 1);
    return std::regex_replace(std::regex_replace(name, Version4Regex, ""), Version3Regex, "");
}

}  // namespace Tessane::AssetNameRules
