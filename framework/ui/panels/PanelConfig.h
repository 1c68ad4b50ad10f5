#pragma once
#include "engine/base/Names.h"
#include "engine/base/Namespaces.h"

#include <any>

namespace Tessane {

// What a screen is opened with: any struct, as a rule the screen's nested `Config`, or nothing. A struct is found only
// under its own type, not under that of a base.
class PanelConfig {
public:
    PanelConfig() = default;
    template <class Config>
    requires(std::is_class_v<Config> && !std::is_same_v<Config, PanelConfig>) PanelConfig(Config config)
        : _own(std::move(config)) {}

    template <class Config>
    bool Is() const {
        return _own.type() == typeid(Config);
    }
    template <class Config>  // its defaults when the screen was opened with nothing, or with something else
    const Config& As() const {
        static const Config defaults{};
        return Is<Config>() ? *std::any_cast<Config>(&_own) : defaults;
    }

    // For the log, which must not show the contents.
    std::string Name() const { return FullNameOf(_own.has_value() ? _own.type() : typeid(PanelConfig)); }

private:
    std::any _own;
};

}  // namespace Tessane
