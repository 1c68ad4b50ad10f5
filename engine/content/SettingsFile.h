#pragma once
#include "engine/base/Console.h"
#include "engine/content/Resources.h"

namespace Engine {

// A settings file with a fixed path. It stands in the .cpp file of its struct, where the content check finds it too:
//
//     const SettingsFile<ShopSettings> file{"ShopSettings"};
template <class Settings>
class SettingsFile : RegisteredSettings<Settings> {
public:
    explicit SettingsFile(const char* path, const char* complaint = "there are no settings ")
        : RegisteredSettings<Settings>(path), _path(path), _complaint(complaint) {}

    // Read once and shared. None when the file is missing, and the complaint is logged with the path as an Error.
    std::shared_ptr<const Settings> Load() const {
        auto settings = Resources::Current().LoadSettings<Settings>(_path);
        if (!settings) Console::Error(std::string(_complaint) + _path);
        return settings;
    }

private:
    const char *_path, *_complaint;
};

}  // namespace Engine
