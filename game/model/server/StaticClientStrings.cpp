#include "game/model/server/StaticClientStrings.h"

namespace Velmora::Bridge {

std::optional<std::string> StaticClientStrings::Get(const std::string& language, const std::string& tag) const {
    const auto translations = Find(tag);
    const auto text = translations ? translations->Find(language) : nullptr;
    return text ? std::optional(*text) : std::nullopt;
}

}  // namespace Velmora::Bridge
