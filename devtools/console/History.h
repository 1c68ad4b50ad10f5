#pragma once
#include "engine/base/Namespaces.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Tessane {
class FileStorage;
class FileStream;
}  // namespace Tessane

namespace Velmora {

// The history's file, one command a line. Without a file storage, or once the file fails, it keeps nothing.
class HistoryStorage {
public:
    explicit HistoryStorage(FileStorage* fileStorage);  // drops all but the newest hundred

    void StoreCommand(const std::string& text);
    std::vector<std::string> Load() const;

private:
    std::shared_ptr<FileStream> _stream;
};

// The lines that were typed, in this run and before it, and a place among them.
class History {
public:
    explicit History(FileStorage* fileStorage)
        : _storage(fileStorage), _lines(_storage.Load()), _index(_lines.size()) {}

    void Add(std::string text, const std::string& textToStore);
    void ResetToLatest() { _index = _lines.size(); }
    void MoveToPrevious();
    void MoveToNext();
    std::optional<std::string> GetCurrent() const;  // none behind the newest

private:
    HistoryStorage _storage;
    std::vector<std::string> _lines;
    std::size_t _index;
};

}  // namespace Velmora
