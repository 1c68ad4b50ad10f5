#include "engine/base/Files.h"

#include <fcntl.h>
#include <fstream>
#include <system_error>
#include <unistd.h>

namespace Engine {

namespace fs = std::filesystem;

namespace {

// Answers the error number, or 0.
int WriteAndClose(int descriptor, std::string_view content, Outlasts outlasts) {
    int error = WriteAll(descriptor, content);
    if (error == 0 && outlasts == Outlasts::PowerLoss && fsync(descriptor) != 0) error = errno;
    return close(descriptor) != 0 && error == 0 ? errno : error;
}

}  // namespace

std::optional<std::string> ReadWholeFile(const fs::path& file) {
    std::error_code error;
    const auto size = fs::file_size(file, error);
    if (error) return std::nullopt;
    std::string content(size, '\0');
    if (!std::ifstream(file, std::ios::binary).read(content.data(), std::ssize(content))) return std::nullopt;
    return content;
}

int WriteAll(int descriptor, std::string_view content) {
    while (!content.empty()) {
        const ssize_t written = write(descriptor, content.data(), content.size());
        if (written >= 0)
            content.remove_prefix(written);
        else if (errno != EINTR)
            return errno;
    }
    return 0;
}

void MakePrivateFolder(const fs::path& folder) {
    if (folder.empty() || fs::is_directory(folder)) return;
    MakePrivateFolder(folder.parent_path());
    if (fs::create_directory(folder)) fs::permissions(folder, fs::perms::owner_all);
}

fs::path ScratchFolderIn(const fs::path& dataFolder) { return dataFolder / ".scratch"; }

void CleanScratchFolder(const fs::path& scratchFolder) {
    std::error_code ignored;
    for (const auto& entry : fs::directory_iterator(scratchFolder, ignored)) {
        const auto writtenAt = entry.last_write_time(ignored);
        if (!ignored && writtenAt + std::chrono::hours(1) < fs::file_time_type::clock::now())
            fs::remove(entry, ignored);
    }
}

void SaveFileSafely(const fs::path& file, std::string_view content, const fs::path& scratchFolder, Outlasts outlasts) {
    fs::create_directories(scratchFolder);
    fs::create_directories(file.parent_path());
    std::string scratch = scratchFolder / "XXXXXX";
    const int descriptor = mkstemp(scratch.data());
    if (descriptor < 0) throw fs::filesystem_error("cannot write", file, {errno, std::generic_category()});
    try {
        if (const int error = WriteAndClose(descriptor, content, outlasts))
            throw std::system_error(error, std::generic_category(), "cannot write " + file.string());
        fs::rename(scratch, file);
    } catch (...) {
        unlink(scratch.c_str());
        throw;
    }
    // Where that cannot be done, a loss of power still leaves the old file or the new one.
    if (outlasts == Outlasts::PowerLoss) BringToDisk(file.parent_path());
}

void BringToDisk(const fs::path& path) {
    const int descriptor = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (descriptor < 0) return;
    fsync(descriptor);
    close(descriptor);
}

std::optional<fs::path> PathInside(const fs::path& folder, const fs::path& path) {
    const fs::path whole = (folder / path).lexically_normal();
    const fs::path way = whole.lexically_relative(folder.lexically_normal());
    // The system would read a path only up to a zero byte.
    if (way.empty() || *way.begin() == ".." || path.native().find('\0') != std::string::npos) return std::nullopt;
    return whole;
}

std::optional<fs::path> FileInside(const fs::path& folder, const fs::path& path) {
    std::error_code ignored;  // the system is asked first, since most searches end there
    return fs::is_regular_file(folder / path, ignored) ? PathInside(folder, path) : std::nullopt;
}

fs::path ProgramFolder() { return fs::read_symlink("/proc/self/exe").parent_path(); }

fs::path ProjectFolder() {
    for (fs::path folder = ProgramFolder(); folder.has_relative_path(); folder = folder.parent_path())
        if (fs::is_directory(folder / "content")) return folder;
    return fs::current_path();
}

}  // namespace Engine
