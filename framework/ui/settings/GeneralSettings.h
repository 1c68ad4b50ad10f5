#pragma once
#include "engine/base/Namespaces.h"
#include "engine/content/Field.h"

#include <memory>

namespace Tessane {

// content/Tessane/GeneralSettings.json.
struct GeneralSettings {
    static std::shared_ptr<const GeneralSettings> Get();  // none, with an Error, when the file is missing

    std::string SupportMail = Field("SupportMail");
    std::string SupportTopicFormat = Field("SupportTopicFormat", "{0} - SUPPORT");  // {0}: the product's name

    // For the translators' tools; the client does not read them.
    std::string TranslationsServerUrl = Field("TranslationsServerUrl");
    std::string TranslationsGetApi = Field("TranslationsGetApi", "dev/getclientstrings/");
    std::string TranslationsUploadApi = Field("TranslationsUploadApi", "dev/addclientstring/");
};

}  // namespace Tessane
