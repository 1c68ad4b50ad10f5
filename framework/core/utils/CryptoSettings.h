#pragma once
#include "engine/base/Namespaces.h"
#include "engine/content/Field.h"

#include <memory>

namespace Tessane {

// content/Tessane/CryptoSettings.json. Load it on the main thread; then any thread may read it.
struct CryptoSettings {
    static std::shared_ptr<const CryptoSettings> Load();  // none, with an error, when the file is missing
    CryptoSettings();

    std::uint8_t Key = Field("_key");  // the scrambler's own: any byte but 0
};

}  // namespace Tessane
