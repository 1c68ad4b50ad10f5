#include "framework/net/mirror/WriteJson.h"

#include <boost/json/serialize.hpp>

namespace Tessane {

void WriteJsonText(std::string& text, std::string_view value) {
    text += boost::json::serialize(boost::json::string_view(value));
}

void WriteJsonKey(std::string& text, std::string_view key) {
    WriteJsonText(text, key);
    text += ':';
}

void CloseJson(std::string& text, char bracket) {
    if (text.back() == ',') text.pop_back();
    text += bracket;
}

}  // namespace Tessane
