#pragma once
#include "engine/base/Console.h"
#include "engine/platform/Preferences.h"
#include "framework/core/utils/JsonText.h"

namespace Tessane {

// One value of the device, of any type of JsonText.h, kept in the preferences as {"Value":...}. It is read once, by the
// constructor; an unreadable one gives the default and a Warning. Main thread only.
template <class T>
class PersistentSetting {
public:
    PersistentSetting(const std::string& name, T defaultValue)
        : _key("tessane_utils_" + name), _cached(std::move(defaultValue)) {
        if (Preferences::Current().Has(_key)) Load();
    }

    const T& Value() const { return _cached; }
    void Set(T value) {  // reaches the disk when the preferences are next saved
        if (value == _cached) return;
        _cached = std::move(value);
        Preferences::Current().SetString(_key, R"({"Value":)" + Json::ToText(_cached) + "}");
    }

private:
    void Load() {
        try {
            _cached = Json::FromText<std::map<std::string, T>>(Preferences::Current().GetString(_key)).at("Value");
        } catch (const std::exception&) {
            Console::Warning("cannot read the stored setting " + _key + ", using its default");
        }
    }

    const std::string _key;
    T _cached;
};

}  // namespace Tessane
