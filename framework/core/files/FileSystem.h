#pragma once
#include "engine/base/Files.h"
#include "engine/base/Namespaces.h"

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

namespace Tessane {

enum class FileMode { CreateNew = 1, Create, Open, OpenOrCreate, Truncate, Append };
constexpr std::string_view NamesOf(FileMode) { return "CreateNew=1 Create Open OpenOrCreate Truncate Append"; }

enum class FileAccess { Read = 1, Write, ReadWrite };
constexpr std::string_view NamesOf(FileAccess) { return "Read=1 Write ReadWrite"; }

// What others may do with a file while it is open. Linux enforces none of it.
enum class FileShare { None, Read, Write, ReadWrite, Delete };
constexpr std::string_view NamesOf(FileShare) { return "None Read Write ReadWrite Delete"; }
constexpr FileShare operator|(FileShare a, FileShare b) {
    return static_cast<FileShare>(static_cast<int>(a) | static_cast<int>(b));
}

// An open file, without buffer or lock. Failures are thrown as std::system_error.
class IFile {
public:
    virtual ~IFile() = default;
    virtual std::string ReadAll() = 0;
    virtual void Append(std::string_view bytes) = 0;
};

// The operations that need room on the disk, so that a test can have the disk full. Any thread may call them.
class IFileSystem {
public:
    virtual ~IFileSystem() = default;
    // Throws std::system_error.
    virtual std::unique_ptr<IFile> Open(const std::filesystem::path& file, FileMode mode, FileAccess access) = 0;
    // Does and throws what SaveFileSafely does.
    virtual void Save(const std::filesystem::path& file, std::string_view content,
                      const std::filesystem::path& scratchFolder, Outlasts outlasts) = 0;
};

// The real disk.
class FileSystem : public IFileSystem {
public:
    std::unique_ptr<IFile> Open(const std::filesystem::path& file, FileMode mode, FileAccess access) override;
    void Save(const std::filesystem::path& file, std::string_view content, const std::filesystem::path& scratchFolder,
              Outlasts outlasts) override;
};

}  // namespace Tessane
