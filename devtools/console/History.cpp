/*
 * Keeps the typed lines in memory with a movable index, and appends them to a file. The index runs
 * from 0 to _lines.size(), where the last value means the empty place behind the newest line. The
 * file is shortened in the storage's constructor, before History loads its lines from it.
 */
#include "devtools/console/History.h"

#include "framework/core/Services.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/utils/StringExtensions.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr std::string_view HistoryPath = "tessane/console/history";
constexpr int MostLines = 100;

// A full disk must not take the console away.
void WarnOf(const std::exception& error) { Services::Log("SHELL").Warning("cannot keep the history", {error.what()}); }

}  // namespace

HistoryStorage::HistoryStorage(FileStorage* fileStorage) {
    if (!fileStorage) return;
    const auto open = [&] {
        _stream = fileStorage->GetFileStream(HistoryPath, FileMode::OpenOrCreate, FileAccess::ReadWrite,
                                             FileShare::ReadWrite);
    };
    try {
        open();
        const std::vector<std::string> lines = Load();
        if (std::ssize(lines) <= MostLines) return;
        // The stream is let go before the same path is rewritten, and opened again for Load and
        // StoreCommand.
        _stream.reset();
        fileStorage->SaveFile(HistoryPath, fmt::format("{}", fmt::join(lines.end() - MostLines, lines.end(), "\n")));
        open();
    } catch (const std::exception& error) {
        // Without a stream later commands skip the file, so the warning isn't repeated for each.
        _stream.reset();
        WarnOf(error);
    }
}

void HistoryStorage::StoreCommand(const std::string& text) {
    try {
        if (_stream) _stream->Write(text + "\n", true);
    } catch (const std::exception& error) {
        _stream.reset();
        WarnOf(error);
    }
}

std::vector<std::string> HistoryStorage::Load() const {
    return StringExtensions::SplitByNewLine(_stream ? _stream->ReadString().value_or("") : "");
}

// The two texts differ when the line may hold a secret: memory keeps it whole, the file gets only
// textToStore.
void History::Add(std::string text, const std::string& textToStore) {
    _lines.push_back(std::move(text));
    if (!textToStore.empty()) _storage.StoreCommand(textToStore);
    ResetToLatest();
}

void History::MoveToPrevious() {
    if (_index > 0) --_index;
}

void History::MoveToNext() {
    // With three lines the index stops at 3, so one step back gives the newest again.
    if (_index < _lines.size()) ++_index;
}

std::optional<std::string> History::GetCurrent() const {
    return _index < _lines.size() ? std::optional(_lines[_index]) : std::nullopt;
}

}  // namespace Velmora
