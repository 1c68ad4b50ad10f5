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
    Listen(locator.ApplicationController.QuitEvent, &JsonFileLocalDataStorage::WritePending);
    Listen(locator.ApplicationController.PauseEvent, [this](bool isPaused) {
        if (isPaused) Run(WriteAtEndOfFrame());  // no tick follows, and a paused game may be killed
    });
}

JsonFileLocalDataStorage::~JsonFileLocalDataStorage() {
    if (!_locator) return;
    WritePending();  // of those who heard of the quit later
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

void JsonFileLocalDataStorage::MakeBackupFile(std::string_view suffix) {
    WritePending();
    WriteFile(_filePath + std::string(suffix));  // no copy of the file, which is behind when its write has failed
}

void JsonFileLocalDataStorage::LoadBackupFile(std::string_view suffix, std::string_view tagPrefix) {
    std::optional<Texts> backup = ReadFile(_filePath + std::string(suffix));
    if (!backup) return;

    const auto isTakenOver = [start = KeyOf(tagPrefix)](const auto& entry) { return entry.first.starts_with(start); };
    std::erase_if(*backup, std::not_fn(isTakenOver));
    const std::lock_guard lock(_mutex);
    std::erase_if(_texts, isTakenOver);
    _texts.merge(*backup);
    _isPending = true;
}

// The file's text stays out of the log: it holds the login token.
std::optional<JsonFileLocalDataStorage::Texts> JsonFileLocalDataStorage::ReadFile(const std::string& path) const {
    if (!_locator->FileStorage.FileExists(path)) return std::nullopt;
    std::exception_ptr readError;
    const std::optional<std::string> json = _locator->FileStorage.LoadFile(path, readError);
    if (readError) _logger.Exception(readError);
    if (!json || json->empty()) {
        _logger.Error("storage file is empty: " + path);
        if (!json) SetAside(path);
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

bool JsonFileLocalDataStorage::WriteFile(const std::string& path) const {
    std::unique_lock lock(_mutex);
    const std::string json = IndentedJson(_texts);
    lock.unlock();

    AdditionalInfo reason;
    try {
        if (_locator->FileStorage.SaveFile(path, json)) return true;
    } catch (const std::exception& error) {
        reason = {error.what()};
    }
    _logger.Error("cannot write storage file: " + path, reason);
    return false;
}

void JsonFileLocalDataStorage::WritePending() {
    if (!_isPending.exchange(false)) return;  // before the texts are taken, so that no other thread's change is missed
    _logger.Info("saving json on current thread");
    if (WriteFile(_filePath)) return;
    _isPending = true;
    _nextWriteSeconds = _locator->TimestampGenerator.GetSecondsFromStartup() + RetrySeconds;
}

Routine JsonFileLocalDataStorage::WriteAtEndOfFrame() {
    co_await EndOfFrame();
    WritePending();
}

void JsonFileLocalDataStorage::Tick() {
    if (_isPending && _locator->TimestampGenerator.GetSecondsFromStartup() >= _nextWriteSeconds) WritePending();
}

}  // namespace Tessane
