#pragma once
#include "engine/scene/Owner.h"
#include "framework/core/IMainThreadTicker.h"
#include "framework/core/log/ILogger.h"
#include "framework/core/utils/JsonText.h"

#include <atomic>
#include <future>
#include <map>
#include <mutex>

namespace Tessane {

class ServiceLocator;

// The settings that outlive the program: one JSON object of texts, read at the start and written whole from the tick
// after a change on, by a pool thread, so that it outlasts a loss of power. A write that fails is tried again each
// second, and told of once. A damaged file is copied aside. One that cannot be read at all stays as it is, and nothing
// is stored until ReadMissedFile has read it.
//
// Any thread may Load, Save and Delete; the rest is for the main thread. The game uses it through a LocalDataGroup.
class JsonFileLocalDataStorage final : public Owner, public IMainThreadTicker {
public:
    // `prefix` stands before every tag in the file; `filePath` begins in the framework's folder. Adds itself to the
    // locator's tickers.
    JsonFileLocalDataStorage(ServiceLocator& locator, std::string prefix, std::string_view filePath);
    ~JsonFileLocalDataStorage() override;

    // A text is stored as it is, all else as JsonText.h writes it. What is stored already is no change.
    template <class T>
    void Save(std::string_view tag, const T& value) {
        if constexpr (Json::Text<T>)
            SaveText(tag, value);
        else
            SaveText(tag, Json::ToText(value));
    }
    // The default when nothing or an empty text is stored, and, with a Warning, when it is no T. Parses at each call.
    template <class T>
    T Load(std::string_view tag, T defaultValue) const {
        T value = std::move(defaultValue);
        LoadText(tag, typeid(T), [&](const std::string& text) {
            if constexpr (Json::Text<T>)
                value = text;
            else
                value = Json::FromText<T>(text);
        });
        return value;
    }
    void Delete(std::string_view tag);

    bool HasMissedFile() const { return _hasMissedFile; }  // it could not be read
    // Tries again. What the file holds takes the place of all that was saved since. Settings keep what they have
    // cached.
    void ReadMissedFile();

    // A backup lies beside the file, with `suffix` behind its name. It holds all that is stored at this moment, and
    // reaches the disk before any later change does.
    void MakeBackupFile(std::string_view suffix);
    // The tags that begin with `tagPrefix` become what they are in the backup; nothing changes when that is missing or
    // unreadable. Settings keep what they have cached: LocalDataGroup::LoadBackupFile sees to that too.
    void LoadBackupFile(std::string_view suffix, std::string_view tagPrefix = {});

    // Waits until all is on the disk, which may take longer than a frame; false if that fails. A pause and the quit
    // do it.
    bool Flush();

    // The same question without the wait. True also while the disk takes nothing, so that nobody waits for ever.
    bool IsWritten() const { return _hasWriteFailed || (!_isPending && !_write.valid()); }

    void Tick() override;

private:
    using Texts = std::map<std::string, std::string>;

    std::string KeyOf(std::string_view tag) const;
    void SaveText(std::string_view tag, std::string_view text);
    void LoadText(std::string_view tag, std::type_index type,
                  const std::function<void(const std::string&)>& read) const;
    std::optional<Texts> ReadFile(const std::string& path);
    void SetAside(const std::string& path) const;
    Texts CopyOfTexts() const;
    void PrepareWrite();
    void FinishWrite();
    Routine FlushAtEndOfFrame();

    const Ref<ServiceLocator> _locator;
    const std::string _prefix;
    const LoggerWrapper _logger;
    const std::string _filePath;
    double _nextTrySeconds = 0;  // since start-up
    bool _hasWriteFailed = false;
    bool _hasMissedFile = false;
    std::map<std::string, Texts> _unwrittenBackups, _backupsInWrite;  // by path
    std::shared_future<void> _write;  // deferred: it is done by the first thread that waits for it

    mutable std::mutex _mutex;  // never held while logging: whoever listens to the log may read a setting
    Texts _texts;
    std::atomic<bool> _isPending = false;
};

}  // namespace Tessane
