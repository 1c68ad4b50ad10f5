// What the game brings along in `content/`: templates, texts, pictures, sounds and settings, each by its path without
// extension ("Panels/Gifts"). A missing one reads as none, and the caller logs.
//
// A settings file is a struct of Field members. One line in its .cpp file lets the content check know it:
//
//     static const RegisteredSettings<CryptoSettings> registered{"Tessane/CryptoSettings"};
#pragma once
#include "engine/base/Single.h"
#include "engine/content/Template.h"

#include <filesystem>
#include <optional>
#include <unordered_map>

namespace Engine {

class AssetBundle;
struct BundleAsset;

class Resources : public Single<Resources> {
public:
    explicit Resources(std::vector<std::filesystem::path> folders);  // absolute; the first one that has a file counts

    // Any thread may call these two.
    std::optional<std::filesystem::path> FindFile(std::string_view path,
                                                  std::initializer_list<const char*> extensions) const;
    std::optional<std::string> LoadText(std::string_view path) const;  // of a .json or .txt file

    template <class Settings>  // loaded once and shared
    std::shared_ptr<const Settings> LoadSettings(const std::string& path) {
        return std::static_pointer_cast<const Settings>(
            LoadSettings(path, KeyOfType<Settings>(), &Fields::MakeShared<Settings>));
    }
    std::shared_ptr<const void> LoadSettings(const std::string& path, TypeKey type, Fields::SettingsReader read);

    BundleAsset* FindInBundles(std::string_view path);  // "<bundle>/<name>"; null unless that bundle is held

    // Everything that is wrong with a template or a settings file, one line for each fault.
    std::vector<std::string> Check(const std::string& path);

    void UnloadUnusedTemplates();  // those that nobody holds: they are read again when asked for, with the same Id

private:
    friend class AssetBundle;
    friend class Template;
    const std::vector<std::filesystem::path> _folders;
    std::vector<std::weak_ptr<AssetBundle>> _bundles;  // the latest first
    std::unordered_map<std::string, Template> _templates;
    std::vector<std::string> _templatesBeingParsed;
    std::unordered_map<std::string, int> _templateIds;
    std::map<std::pair<std::string, TypeKey>, std::shared_ptr<const void>> _settings;
};

void RegisterSettings(const char* path, Fields::SettingsReader read);

template <class Settings>
struct RegisteredSettings {
    explicit RegisteredSettings(const char* path) { RegisterSettings(path, &Fields::MakeShared<Settings>); }
};

}  // namespace Engine
