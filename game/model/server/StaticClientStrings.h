#pragma once
#include "framework/net/mirror/Map.h"

#include <optional>

namespace Velmora::Bridge {

// The texts of one tag, by language code.
class StaticStringTranslation : public Map<std::string, std::string> {};

// Translations by tag.
class StaticClientStrings : public Map<std::string, StaticStringTranslation> {
public:
    std::optional<std::string> Get(const std::string& language, const std::string& tag) const;  // letter case counts
};

}  // namespace Velmora::Bridge
