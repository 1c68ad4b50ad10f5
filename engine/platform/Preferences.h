#pragma once
#include "engine/base/Files.h"
#include "engine/base/Single.h"

#include <filesystem>
#include <map>
#include <string>
#include <variant>

namespace Engine {

// Whole numbers and texts by key, kept from one run to the next. A key has one value: asked for as the other kind, it
// gives the default. Main thread only.
class Preferences : public Single<Preferences> {
public:
    // An unreadable file is set aside under another name, and the preferences start empty.
    explicit Preferences(const std::filesystem::path& dataFolder);
    ~Preferences();  // saves

    // Logs once that the file was unreadable. The preferences are read before anybody keeps a log, so this is called
    // later, at the latest by their destructor.
    void LogReadingFault();

    bool Has(const std::string& key) const { return _values.contains(key); }
    std::int64_t GetInt(const std::string& key, std::int64_t fallback = 0) const;
    std::string GetString(const std::string& key) const;

    // Each change is saved at once, without waiting for the disk: the game may end without a quit.
    void SetInt(const std::string& key, std::int64_t value) { Set(key, value); }
    void SetString(const std::string& key, std::string value) { Set(key, std::move(value)); }
    void Remove(const std::string& key);

    // Saves what this run has changed. To outlast a loss of power, it waits for the disk, so that is for the start and
    // the quit. A failure is logged, and the old file stays.
    bool Save(Outlasts outlasts = Outlasts::PowerLoss);

    using Values = std::map<std::string, std::variant<std::int64_t, std::string>>;

private:
    void Set(const std::string& key, Values::mapped_type value);

    const std::filesystem::path _file;
    Values _values, _saved;
    Outlasts _savedOutlasts = Outlasts::PowerLoss;
    std::string _readingFault;
};

}  // namespace Engine
