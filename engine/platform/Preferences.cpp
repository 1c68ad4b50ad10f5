#include "engine/platform/Preferences.h"

#include "engine/base/Console.h"
#include "engine/base/Files.h"

#include <boost/json/parse.hpp>
#include <boost/json/serialize.hpp>
#include <fmt/format.h>
#include <utility>

namespace Engine {

namespace fs = std::filesystem;
namespace json = boost::json;

namespace {

std::optional<Preferences::Values> Read(const fs::path& file) {
    json::error_code error;
    // Texts come back as they were set, whatever their bytes.
    const json::value root = json::parse(ReadWholeFile(file).value_or(""), error, {}, {.allow_invalid_utf8 = true});
    if (!root.is_object()) return std::nullopt;
    Preferences::Values values;
    for (const auto& [key, value] : root.get_object()) {
        if (value.is_int64())
            values.emplace(key, value.get_int64());
        else if (value.is_string())
            values.emplace(key, std::string(value.get_string()));
        else
            return std::nullopt;
    }
    return values;
}

// Answers what the log is to say.
std::string SetAside(const fs::path& file) {
    const fs::path aside = file.string() + ".unreadable";
    std::error_code error;
    fs::rename(file, aside, error);
    return fmt::format(
        "the preferences in {} are unreadable and start empty; {}", file.string(),
        error ? "cannot set them aside: " + error.message() : "they are set aside as " + aside.filename().string());
}

template <class T>
T ValueOr(const Preferences::Values& values, const std::string& key, T fallback) {
    const auto found = values.find(key);
    const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : fallback;
}

}  // namespace

Preferences::Preferences(const fs::path& dataFolder) : _file(dataFolder / "preferences.json") {
    if (!fs::exists(_file)) return;
    if (const auto values = Read(_file))
        _values = _saved = *values;
    else
        _readingFault = SetAside(_file);
}

Preferences::~Preferences() {
    LogReadingFault();
    Save();
}

void Preferences::LogReadingFault() {
    if (!_readingFault.empty()) Console::Error(std::exchange(_readingFault, {}));
}

std::int64_t Preferences::GetInt(const std::string& key, std::int64_t fallback) const {
    return ValueOr(_values, key, fallback);
}

std::string Preferences::GetString(const std::string& key) const { return ValueOr(_values, key, std::string()); }

void Preferences::Set(const std::string& key, Values::mapped_type value) {
    _values[key] = std::move(value);
    Save(Outlasts::Crash);
}

void Preferences::Remove(const std::string& key) {
    _values.erase(key);
    Save(Outlasts::Crash);
}

bool Preferences::Save(Outlasts outlasts) {
    if (_values == _saved && outlasts <= _savedOutlasts) return true;
    json::object root;
    for (const auto& entry : _values) std::visit([&](const auto& value) { root[entry.first] = value; }, entry.second);
    try {
        SaveFileSafely(_file, json::serialize(root), ScratchFolderIn(_file.parent_path()), outlasts);
    } catch (const std::system_error& error) {
        Console::Error(fmt::format("cannot save the preferences: {}", error.what()));
        return false;
    }
    _saved = _values;
    _savedOutlasts = outlasts;
    return true;
}

}  // namespace Engine
