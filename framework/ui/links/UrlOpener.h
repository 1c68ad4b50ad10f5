#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

// Opens a web page; bind a button's click to OpenUrl. The address is a translation, so that the server can change it
// for each language. Where that is missing or not valid, the template's own address counts.
class UrlOpener : public Component {
public:
    void OpenUrl();
    static bool IsValidUrl(const std::string& path);  // absolute, and "http" or "https"

private:
    std::string Address() const;

    std::string _urlTag = Field("_urlTag");
    std::string _urlDefault = Field("_urlDefault");
};

}  // namespace Tessane
