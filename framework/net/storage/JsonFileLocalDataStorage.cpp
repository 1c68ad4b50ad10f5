#include "framework/net/storage/JsonFileLocalDataStorage.h"

#include "framework/core/ServiceLocator.h"
#include "framework/core/TessaneConstants.h"
#include "framework/core/files/FileStorage.h"

#include <fmt/format.h>

namespace Tessane {

namespace {

constexpr double RetrySeconds = 1;

std::string PathInDataFolder(std::string_view filePath, const IUnixTimeProvider& clock, const ILogger& logger) {
    if (!filePath.empty()) return fmt::format("{}/{}", TessaneConstants::NAME, filePath);
    logger.Error("file path cannot be empty!, setting random file");
    return fmt::format("{}/{}", TessaneConstants::NAME, clock.GetUnixTimeSeconds());
}

std::string IndentedJson(const std::map<std::string, std::string>& texts) {
    std::string json = "{";
    for (const auto& [key, text] : texts) {
        Json::WriteComma(json);
        json += fmt::format("\n  {}: {}", Json::ToText(key), Json::ToText(text));
    }
    return std::move(json) + "\n}";
}

}  // namespace

JsonFileLocalDataStorage::JsonFileLocalDataStorage(ServiceLocator& locator, std::string prefix,
                                                   std::string_view filePath)
    : _locator(&locator),
      _prefix(std::move(prefix)),
      _logger(Services::Log("JSON_STORAGE")),
      _filePath(PathInDataFolder(filePath, locator.UnixTimeProvider, _logger)),
      _texts(ReadFile(_filePath).value_or(Texts())) {
    locator.AddTicker(this);
    Listen(locator.ApplicationController.QuitEvent, [this] { Flush(); });
    Listen(locator.ApplicationController.PauseEvent, [this](bool isPaused) {
        if (isPaused) Run(FlushAtEndOfFrame());  // no tick follows, and a paused game may be killed
    });
}

JsonFileLocalDataStorage::~JsonFileLocalDataStorage() {
    if (!_locator) return;
    Flush();  // for those who heard of the quit later
    _locator->RemoveTicker(this);
}

std::string JsonFileLocalDataStorage::KeyOf(std::string_view tag) const { return _prefix + std::string(tag); }

void JsonFileLocalDataStorage::SaveText(std::string_view tag, std::string_view text) {
    const std::lock_guard lock(_mutex);
    const auto [stored, isNew] = _texts.try_emplace(KeyOf(tag));
    if (!isNew && stored->second == text) return;
    stored->second = text;
    _isPending = true;
}

void JsonFileLocalDataStorage::LoadText(std::string_view tag, std::type_index type,
                                        const std::function<void(const std::string&)>& read) const {
    std::unique_lock lock(_mutex);
    const auto stored = _texts.find(KeyOf(tag));
    if (stored == _texts.end() || stored->second.empty()) return;
    const std::string text = stored->second;
    lock.unlock();

    try {
        read(text);
    } catch (const std::exception& error) {
        _logger.Warning(fmt::format("cannot load setting {} of type {}", KeyOf(tag), FullNameOf(type)),
                        {"serialized value: " + text, error.what()});
    }
}

void JsonFileLocalDataStorage::Delete(std::string_view tag) {
    const std::lock_guard lock(_mutex);
    if (_texts.erase(KeyOf(tag)) > 0) _isPending = true;
}

void JsonFileLocalDataStorage::ReadMissedFile() {
    Texts texts = ReadFile(_filePath).value_or(Texts());
    if (_hasMissedFile) return;
    const std::lock_guard lock(_mutex);
    _texts = std::move(texts);
    _isPending = false;
}

void JsonFileLocalDataStorage::MakeBackupFile(std::string_view suffix) {
    _unwrittenBackups[_filePath + std::string(suffix)] = CopyOfTexts();
    _isPending = true;
}

void JsonFileLocalDataStorage::LoadBackupFile(std::string_view suffix, std::string_view tagPrefix) {
    const std::string path = _filePath + std::string(suffix);
    std::optional<Texts> backup = _unwrittenBackups.contains(path) ? _unwrittenBackups[path] : ReadFile(path);
    if (!backup) return;

    const auto isTakenOver = [start = KeyOf(tagPrefix)](const auto& entry) { return entry.first.starts_with(start); };
    std::erase_if(*backup, std::not_fn(isTakenOver));
    const std::lock_guard lock(_mutex);
    std::erase_if(_texts, isTakenOver);
    _texts.merge(*backup);
    _isPending = true;
}

// The file's text stays out of the log: it holds the login token.
std::optional<JsonFileLocalDataStorage::Texts> JsonFileLocalDataStorage::ReadFile(const std::string& path) {
    const bool wasMissed = path == _filePath && std::exchange(_hasMissedFile, false);
    if (wasMissed) _hasWriteFailed = false;
    if (_locator->FileStorage.IsNothingAt(path)) return std::nullopt;
    std::exception_ptr readError;
    const std::optional<std::string> json = _locator->FileStorage.LoadFile(path, readError);
    // It may be sound and hold a login: nothing else may take its place.
    if (!json && path == _filePath) _hasMissedFile = _hasWriteFailed = true;
    if (_hasMissedFile && wasMissed) return std::nullopt;  // told of already
    if (readError) _logger.Exception(readError);
    if (!json || json->empty()) {
        _logger.Error("storage file is empty: " + path);
        return std::nullopt;
    }

    const std::string size = fmt::format("size: {} bytes", json->size());
    try {
        if (auto texts = Json::FromText<std::optional<Texts>>(*json)) return texts;
        _logger.Error("data deserialized, but it is null: " + path, {size});
    } catch (const std::exception& error) {
        _logger.Error("cannot deserialize json storage: " + path, {size, error.what()});
    }
    SetAside(path);
    return std::nullopt;
}

// The next write replaces the file. One that cannot be copied, for lack of room or of rights, can still be renamed.
void JsonFileLocalDataStorage::SetAside(const std::string& path) const {
    const std::string aside = fmt::format("{}_backup_{}", path, _locator->UnixTimeProvider.GetUnixTimeSeconds());
    constexpr bool overwrite = true;
    if (!_locator->FileStorage.CopyFile(path, aside, overwrite)) _locator->FileStorage.MoveFile(path, aside, overwrite);
}

JsonFileLocalDataStorage::Texts JsonFileLocalDataStorage::CopyOfTexts() const {
    const std::lock_guard lock(_mutex);
    return _texts;
}

void JsonFileLocalDataStorage::PrepareWrite() {
    _isPending = false;  // before the texts are taken, so that no other thread's change is missed
    _logger.Info("saving json on current thread");
    _backupsInWrite = _unwrittenBackups;
    auto write = [&files = _locator->FileStorage, backups = _backupsInWrite, path = _filePath,
                  json = IndentedJson(CopyOfTexts())] {
        // A backup may hold the only copy of a former player's login.
        for (const auto& [backupPath, backup] : backups) files.SaveFileDurably(backupPath, IndentedJson(backup));
        files.SaveFileDurably(path, json);
    };
    _write = std::async(std::launch::deferred, std::move(write));
}

void JsonFileLocalDataStorage::FinishWrite() {
    try {
        std::exchange(_write, {}).get();
        _hasWriteFailed = false;
        for (const auto& [path, written] : _backupsInWrite)
            if (_unwrittenBackups[path] == written) _unwrittenBackups.erase(path);
    } catch (const std::exception& error) {
        _isPending = true;
        _nextTrySeconds = _locator->TimestampGenerator.GetSecondsFromStartup() + RetrySeconds;
        if (std::exchange(_hasWriteFailed, true)) return;
        _locator->FileStorage.AnnounceIfDiskFull(std::current_exception());
        _logger.Error("cannot write storage file: " + _filePath, {error.what()});
    }
}

bool JsonFileLocalDataStorage::Flush() {
    if (_write.valid()) FinishWrite();
    if (_isPending && !_hasMissedFile) {
        PrepareWrite();
        FinishWrite();
    }
    return !_hasWriteFailed;
}

Routine JsonFileLocalDataStorage::FlushAtEndOfFrame() {
    co_await EndOfFrame();
    Flush();
}

void JsonFileLocalDataStorage::Tick() {
    if (_hasMissedFile) return;
    if (_write.valid()) {
        if (_write.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
        FinishWrite();
    }
    if (!_isPending || _locator->TimestampGenerator.GetSecondsFromStartup() < _nextTrySeconds) return;
    PrepareWrite();
    _locator->BackgroundWorker.TryExecuteOnBackgroundThread([write = _write](Dispatcher&, ThreadRun&) { write.wait(); },
                                                            "save settings");
}

}  // namespace Tessane
