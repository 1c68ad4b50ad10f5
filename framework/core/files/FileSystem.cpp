/*
 * Opens files through POSIX descriptors and leaves whole-file saves to SaveFileSafely. Mode and
 * access each turn into flags that are joined for a single open call, and the object that comes
 * back owns the descriptor until it is destroyed. Failed calls become std::system_error with the
 * system's error number, the operation and the path, so a caller can tell a full disk from other
 * troubles.
 */
#include "framework/core/files/FileSystem.h"

#include <fcntl.h>
#include <system_error>
#include <unistd.h>

namespace Tessane {

namespace fs = std::filesystem;

namespace {

[[noreturn]] void Fail(int error, const char* operation, const fs::path& file) {
    throw std::system_error(error, std::generic_category(), std::string(operation) + " " + file.string());
}

int FlagsOf(FileMode mode) {
    switch (mode) {
        case FileMode::CreateNew: return O_CREAT | O_EXCL;
        case FileMode::Create: return O_CREAT | O_TRUNC;
        case FileMode::Truncate: return O_TRUNC;
        case FileMode::OpenOrCreate:
        // The mode Append needs no O_APPEND here, since FlagsOf(FileAccess) adds it for each
        // access that writes.
        case FileMode::Append: return O_CREAT;
        case FileMode::Open: break;
    }
    return 0;
}

int FlagsOf(FileAccess access) {
    return access == FileAccess::Read ? O_RDONLY : O_APPEND | (access == FileAccess::Write ? O_WRONLY : O_RDWR);
}

class DiskFile final : public IFile {
public:
    DiskFile(fs::path path, int flags)
        : _path(std::move(path)), _descriptor(open(_path.c_str(), flags | O_CLOEXEC, S_IRUSR | S_IWUSR)) {
        // Throwing here means that the destructor does not run, so a negative descriptor is never
        // closed.
        if (_descriptor < 0) Fail(errno, "cannot open", _path);
    }
    // A copy would close the same descriptor a second time.
    DiskFile(const DiskFile&) = delete;
    ~DiskFile() override { close(_descriptor); }

    std::string ReadAll() override {
        std::string content;
        char block[64 * 1024];
        // Reads at the count of bytes gathered so far, so a short read goes on where it stopped.
        // Zero, the end of the file, ends the loop; -1 enters the body, where an interrupted call
        // is tried again.
        while (const ssize_t count = pread(_descriptor, block, sizeof block, std::ssize(content))) {
            if (count > 0)
                content.append(block, count);
            else if (errno != EINTR)
                Fail(errno, "cannot read", _path);
        }
        return content;
    }

    void Append(std::string_view bytes) override {
        if (const int error = WriteAll(_descriptor, bytes)) Fail(error, "cannot write", _path);
    }

private:
    // Must stay before the descriptor: members are initialized in this order, and open uses the
    // path.
    const fs::path _path;
    const int _descriptor;
};

}  // namespace

std::unique_ptr<IFile> FileSystem::Open(const fs::path& file, FileMode mode, FileAccess access) {
    // The system would allow both: a reader that empties the file, and one that opens a folder.
    if (access == FileAccess::Read && mode != FileMode::Open && mode != FileMode::OpenOrCreate)
        Fail(EINVAL, "cannot open", file);
    if (fs::is_directory(file)) Fail(EISDIR, "cannot open", file);
    return std::make_unique<DiskFile>(file, FlagsOf(mode) | FlagsOf(access));
}

void FileSystem::Save(const fs::path& file, std::string_view content, const fs::path& scratchFolder,
                      Outlasts outlasts) {
    SaveFileSafely(file, content, scratchFolder, outlasts);
}

}  // namespace Tessane
