/*
 * Turns paths without extension into files, texts, settings and bundle assets. Settings are read
 * from a Template and then stay in their bundle asset or in `_settings`, so later callers share
 * them. Bundles are asked before the folders. Check reads a path anew in the way its kind is used
 * in the game, and gathers the faults on the way.
 */
#include "engine/content/Resources.h"

#include "engine/base/Files.h"
#include "engine/content/AssetBundle.h"
#include "engine/content/Reading.h"

namespace Engine {

namespace {

// Made on first use, because RegisteredSettings objects in other .cpp files may add to it before
// main.
std::map<std::string, Fields::SettingsReader>& KnownSettings() {
    static std::map<std::string, Fields::SettingsReader> known;
    return known;
}

std::shared_ptr<const void> ReadSettings(const Template& source, Fields::SettingsReader read) {
    Reading reading(source);
    auto settings = read(*source.Root());
    // Must run while `reading` lives and before the settings are shared, or their references would
    // point nowhere.
    reading.ConnectReferences();
    return settings;
}

}  // namespace

void RegisterSettings(const char* path, Fields::SettingsReader read) { KnownSettings()[path] = read; }

Resources::Resources(std::vector<std::filesystem::path> folders) : _folders(std::move(folders)) {}

std::optional<std::filesystem::path> Resources::FindFile(std::string_view path,
                                                         std::initializer_list<const char*> extensions) const {
    // The folder counts before the extension: a .txt in the first folder wins over a .json in the
    // second.
    for (const auto& folder : _folders)
        for (const char* extension : extensions)
            if (auto file = FileInside(folder, std::string(path) + extension)) return file;
    return std::nullopt;
}

std::optional<std::string> Resources::LoadText(std::string_view path) const {
    const auto file = FindFile(path, {".json", ".txt"});
    return file ? ReadWholeFile(*file) : std::nullopt;
}

std::shared_ptr<const void> Resources::LoadSettings(const std::string& path, TypeKey type,
                                                    Fields::SettingsReader read) {
    BundleAsset* asset = FindInBundles(path);
    // An asset of another type ends the search; the folders aren't tried in its place.
    if (asset && asset->DataType != type) return nullptr;
    // The type is part of the key, so one file read as two structs gives two entries. A failed
    // read leaves null here, and the next call tries again.
    auto& settings = asset ? asset->Data : _settings[{path, type}];
    if (!settings)
        if (const Template source = Template::Load(path)) settings = ReadSettings(source, read);
    return settings;
}

BundleAsset* Resources::FindInBundles(std::string_view path) {
    // "Shop/Panels/Gifts" asks the bundle "Shop" for "Panels/Gifts". The result doesn't keep the
    // bundle alive, so the caller must not use it after the bundle is gone.
    const auto slash = path.find('/');
    if (slash == path.npos) return nullptr;
    for (const auto& known : _bundles)
        if (const auto bundle = known.lock(); bundle && bundle->Name == path.substr(0, slash))
            if (const BundleAsset* asset = bundle->Find(path.substr(slash + 1))) return const_cast<BundleAsset*>(asset);
    return nullptr;
}

// An unreadable one stays, or its fault would be logged again.
void Resources::UnloadUnusedTemplates() {
    // A count of 1 means that just this map holds the tree. Templates made in place share the
    // count of the tree around them and so keep it loaded. An unreadable template has no tree and
    // a count of 0.
    std::erase_if(_templates, [](const auto& known) { return known.second._root.use_count() == 1; });
}

std::vector<std::string> Resources::Check(const std::string& path) {
    std::vector<std::string> faults;
    const Temporarily checking(Reading::Faults, &faults);
    _templates.erase(path);  // some faults are found while it is parsed
    const Template source = Template::Load(path);
    const auto settings = KnownSettings().find(path);
    const BundleAsset* asset = FindInBundles(path);
    if (source && asset && asset->DataType)
        ReadSettings(source, asset->ReadData);
    else if (source && settings != KnownSettings().end())
        ReadSettings(source, settings->second);
    else if (source)
        Instantiate(source, *SceneObject::Blank());
    else if (faults.empty())
        Fault(path + ": there is no such file");
    return faults;
}

std::shared_ptr<const void> Fields::SettingsNamed(const Value& path, TypeKey type, SettingsReader read) {
    if (IsNull(path)) return nullptr;
    const auto name = Make<std::string>(path);
    auto settings = Resources::Current().LoadSettings(name, type, read);
    if (!settings && Reading::Faults) Fault("there are no settings " + name);  // at run time their user says so
    return settings;
}

}  // namespace Engine
