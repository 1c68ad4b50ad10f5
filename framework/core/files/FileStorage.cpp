/*
 * Gives access to the files under one data folder by local paths. Resolve() makes such a path
 * absolute and refuses what lies outside that folder or inside the scratch folder. Whole files are
 * written by the file system's Save() and read through OpenFile() and a stream, while listing,
 * tests and removal use std::filesystem under the mutex. Failures come back in different ways: as
 * false or an empty result, as a log line, as an event about a full disk, or as an exception.
 */
#include "framework/core/files/FileStorage.h"

#include "engine/base/Files.h"
#include "engine/base/Names.h"
#include "framework/core/events/EventsHub.h"

#include <algorithm>
#include <fmt/format.h>
#include <fnmatch.h>

namespace Tessane {

namespace fs = std::filesystem;

namespace {

std::string MakeDataFolder(const fs::path& folder) {
    MakePrivateFolder(folder);
    // Made absolute and normal once, so a later change of the working directory does not move it,
    // and lexically_relative(), which compares only the text of paths, works in List().
    return fs::absolute(folder).lexically_normal();
}

std::string ShareText(FileShare share) {
    const int bits = static_cast<int>(share), deleteBit = static_cast<int>(FileShare::Delete);
    // Delete is a flag on top of the other values. ReadWrite | Delete is greater than the flag
    // alone, so the flag is taken off and the text becomes "ReadWrite, Delete"; Delete by itself
    // keeps its own name.
    return bits > deleteBit ? NameOf(static_cast<FileShare>(bits - deleteBit)) + ", Delete" : NameOf(share);
}

// Only "*" and "?" are wildcards; to fnmatch, brackets and backslashes would mean something too.
std::string EscapePattern(std::string_view pattern) {
    std::string escaped;
    for (const char character : pattern) {
        // A pattern such as "a[1]*" gets a backslash before the bracket and so matches names that
        // begin with "a[1]". A closing bracket without an opening one is plain text already.
        if (character == '[' || character == '\\') escaped += '\\';
        escaped += character;
    }
    return escaped;
}

}  // namespace

FileStorage::FileStorage(IFileSystem& fileSystem, const fs::path& dataFolder)
    : PersistentDataPath(MakeDataFolder(dataFolder)),
      _fileSystem(fileSystem),
      _scratchFolder(ScratchFolderIn(PersistentDataPath)) {
    CleanScratchFolder(_scratchFolder);
}

void FileStorage::SetLogger(const ILogger* logger) {
    _untaggedLogger = logger;
    _logger = LoggerWrapper(logger, "FILE_STORAGE");
}

bool FileStorage::SaveFile(std::string_view path, std::string_view data) {
    if (path.empty()) return false;
    // filesystem_error derives from system_error, so its handler has to stand first. It reports
    // and falls through to the warning and false, while other system errors are announced if the
    // disk is full and then thrown on to the caller.
    try {
        if (const auto file = Resolve(path)) {
            _fileSystem.Save(*file, data, _scratchFolder, Outlasts::Crash);
            return true;
        }
    } catch (const fs::filesystem_error&) {
        ReportOpeningError(std::current_exception());
    } catch (const std::system_error&) {
        AnnounceIfDiskFull(std::current_exception());
        throw;
    }
    WarnOfMissingStream(path, FileMode::Create, FileAccess::Write, FileShare::ReadWrite | FileShare::Delete);
    return false;
}

void FileStorage::SaveFileDurably(std::string_view path, std::string_view data) {
    const auto file = Resolve(path);
    // Unlike SaveFile(), this has no quiet failure: a refused path throws, and errors from Save()
    // pass through, so a normal return means that Save() completed.
    if (!file) throw std::system_error(std::make_error_code(std::errc::invalid_argument), std::string(path));
    _fileSystem.Save(*file, data, _scratchFolder, Outlasts::PowerLoss);
}

std::optional<std::string> FileStorage::LoadFile(std::string_view path) { return Load(path, &FileStream::ReadBytes); }

std::optional<std::string> FileStorage::LoadFile(std::string_view path, std::exception_ptr& readException) {
    // Cleared first, so that afterwards it is set only if reading threw. A file that cannot be
    // opened gives an empty result with this still null, because GetFileStream() has already dealt
    // with the error.
    readException = nullptr;
    try {
        return Load(path, &FileStream::ReadString);
    } catch (const std::exception&) {
        readException = std::current_exception();
        return std::nullopt;
    }
}

std::optional<std::string> FileStorage::Load(std::string_view path, std::optional<std::string> (FileStream::*read)()) {
    std::optional<std::string> data;
    if (!path.empty())
        OpenFile(path, FileMode::Open, FileAccess::Read, FileShare::Read,
                 [&](FileStream& stream) { data = (stream.*read)(); });
    return data;
}

std::shared_ptr<FileStream> FileStorage::OpenStream(std::string_view localPath, FileMode mode, FileAccess access) {
    const auto file = Resolve(localPath);
    if (!file) return nullptr;
    const std::lock_guard lock(_mutex);
    // Open and Truncate need an existing file, so only modes that may create one get their parent
    // folders made. A failed read leaves no new folders behind.
    if (mode != FileMode::Open && mode != FileMode::Truncate) fs::create_directories(file->parent_path());
    return std::make_shared<FileStream>(_fileSystem.Open(*file, mode, access));
}

std::shared_ptr<FileStream> FileStorage::GetFileStream(std::string_view localPath, FileMode mode, FileAccess access,
                                                       FileShare) {
    try {
        return OpenStream(localPath, mode, access);
    } catch (const std::exception&) {
        ReportOpeningError(std::current_exception());
        return nullptr;
    }
}

void FileStorage::OpenFile(std::string_view localPath, FileMode mode, FileAccess access, FileShare share,
                           const std::function<void(FileStream&)>& onStreamOpened) {
    if (!onStreamOpened) return;
    const auto stream = GetFileStream(localPath, mode, access, share);
    if (!stream) return WarnOfMissingStream(localPath, mode, access, share);
    // The callback must not keep the reference, as the stream is disposed of right after it
    // returns.
    onStreamOpened(*stream);
    stream->Dispose();
}

std::optional<FileStorage::Paths> FileStorage::GetAllFilesInDirectory(std::string_view localDirectoryPath,
                                                                      bool recursive,
                                                                      std::string_view searchPattern) const {
    return List(localDirectoryPath, recursive, searchPattern, fs::file_type::regular);
}

std::optional<FileStorage::Paths> FileStorage::GetAllDirectories(std::string_view localDirectoryPath, bool recursive,
                                                                 std::string_view searchPattern) const {
    return List(localDirectoryPath, recursive, searchPattern, fs::file_type::directory);
}

std::optional<FileStorage::Paths> FileStorage::List(std::string_view localDirectoryPath, bool recursive,
                                                    std::string_view searchPattern, fs::file_type type) const {
    try {
        // A missing or refused folder gives an empty list, whereas a file system error gives no
        // list at all.
        const std::lock_guard lock(_mutex);
        Paths paths;
        const auto folder = Resolve(localDirectoryPath);
        if (!folder || !fs::is_directory(*folder)) return paths;
        const std::string pattern = EscapePattern(searchPattern);
        for (fs::recursive_directory_iterator entry(*folder), end; entry != end; ++entry) {
            const bool isScratch = entry->path() == _scratchFolder;
            // One iterator serves both modes: without recursion, the descent is called off at each
            // entry. The scratch folder is neither entered nor listed.
            if (isScratch || !recursive) entry.disable_recursion_pending();
            if (!isScratch && entry->status().type() == type &&
                fnmatch(pattern.c_str(), entry->path().filename().c_str(), 0) == 0)
                paths.push_back(entry->path().lexically_relative(PersistentDataPath));
        }
        // Directory iteration has no specified order, so sorting makes the result repeatable.
        std::ranges::sort(paths);
        return paths;
    } catch (const fs::filesystem_error&) {
        _logger.Exception(std::current_exception());
        return std::nullopt;
    }
}

bool FileStorage::FileExists(std::string_view localPath) const {
    const auto file = Resolve(localPath);
    const std::lock_guard lock(_mutex);
    return file && fs::is_regular_file(*file);
}

bool FileStorage::IsNothingAt(std::string_view localPath) const {
    const auto path = Resolve(localPath);
    const std::lock_guard lock(_mutex);
    std::error_code error;
    // The error code keeps status() from throwing. If the path cannot be examined, the type is not
    // not_found, so the answer is false; a refused path counts as nothing.
    return !path || fs::status(*path, error).type() == fs::file_type::not_found;
}

bool FileStorage::DirectoryExists(std::string_view localPath) const {
    const auto folder = Resolve(localPath);
    const std::lock_guard lock(_mutex);
    return folder && fs::is_directory(*folder);
}

bool FileStorage::RemoveFile(std::string_view localPath) {
    try {
        const auto file = Resolve(localPath);
        const std::lock_guard lock(_mutex);
        // A missing file or a folder gives a quiet false; only a file system error is logged.
        return file && fs::is_regular_file(*file) && fs::remove(*file);
    } catch (const fs::filesystem_error&) {
        _logger.Exception(std::current_exception());
        return false;
    }
}

bool FileStorage::RemoveDirectory(std::string_view localPath, bool recursive) {
    const auto folder = Resolve(localPath);
    const std::lock_guard lock(_mutex);
    if (!folder || !fs::is_directory(*folder)) return false;
    // remove_all() returns a count, hence the comparison. Plain remove() throws for a folder that
    // is not empty, and that exception goes on to the caller.
    return recursive ? fs::remove_all(*folder) > 0 : fs::remove(*folder);
}

bool FileStorage::MoveFile(std::string_view source, std::string_view destination, bool overwrite) {
    // rename() replaces an existing file, so the overwrite rule has to be checked beforehand, as
    // TransferFile() does.
    return TransferFile(source, destination, overwrite,
                        [](const fs::path& from, const fs::path& to) { fs::rename(from, to); });
}

bool FileStorage::CopyFile(std::string_view source, std::string_view destination, bool overwrite) {
    return TransferFile(source, destination, overwrite, [this](const fs::path& from, const fs::path& to) {
        // Reads the whole source into memory, then writes it the same way as SaveFile() does.
        _fileSystem.Save(to, _fileSystem.Open(from, FileMode::Open, FileAccess::Read)->ReadAll(), _scratchFolder,
                         Outlasts::Crash);
    });
}

bool FileStorage::TransferFile(std::string_view source, std::string_view destination, bool overwrite,
                               const Transfer& transfer) {
    const auto from = Resolve(source), to = Resolve(destination);
    const std::lock_guard lock(_mutex);
    if (!from || !to || !fs::is_regular_file(*from)) return false;
    if (!overwrite && fs::is_regular_file(*to)) return false;
    // With overwrite set, a transfer of a file onto itself succeeds and leaves it untouched;
    // without it, the line above has already answered false.
    if (*from == *to) return true;
    fs::create_directories(to->parent_path());
    try {
        transfer(*from, *to);
        return true;
    } catch (const std::system_error&) {
        return false;
    }
}

std::optional<std::string> FileStorage::GetAbsolutePath(std::initializer_list<std::string_view> localPath) const {
    fs::path joined;
    // Empty components are skipped because joining one would add a trailing separator, making
    // "logs/" of "logs". If nothing remains, the answer is the data folder itself.
    for (const std::string_view component : localPath)
        if (!component.empty()) joined /= component;
    if (joined.empty()) return PersistentDataPath;
    return Resolve(joined);
}

std::optional<fs::path> FileStorage::Resolve(const fs::path& localPath) const {
    const auto path = PathInside(PersistentDataPath, localPath);
    return path && !PathInside(_scratchFolder, *path) ? path : std::nullopt;
}

std::optional<std::string> FileStorage::GetRelativePath(std::string_view basePath, std::string_view fullPath) {
    // Compared by components, so the kind of separator does not matter: base "a\b" and full
    // "a/b/c/d" give "c/d". Equal paths, or paths whose first components differ, give nothing.
    const Paths base = GetAllPathComponents(basePath), full = GetAllPathComponents(fullPath);
    const auto rest = std::ranges::mismatch(base, full).in2;
    if (full.size() < base.size() || rest == full.begin() || rest == full.end()) return std::nullopt;
    return fmt::to_string(fmt::join(rest, full.end(), "/"));
}

FileStorage::Paths FileStorage::GetAllPathComponents(std::string_view path) {
    Paths components;
    for (std::size_t start = 0, end = 0; start < path.size(); start = end + 1) {
        end = std::min(path.find_first_of("/\\", start), path.size());
        // Leading and doubled separators leave empty pieces, which are dropped: "/a//b" gives "a"
        // and "b". A drive such as "C:" at the front is removed below.
        if (end > start) components.emplace_back(path.substr(start, end - start));
    }
    if (!components.empty() && components.front().ends_with(':')) components.erase(components.begin());
    return components;
}

bool FileStorage::IsDiskFullException(const std::exception_ptr& error) {
    try {
        // An exception_ptr can be examined only by throwing it again. A null one skips this and
        // counts as not full; a used-up disk quota counts as full.
        if (error) std::rethrow_exception(error);
    } catch (const std::system_error& failure) {
        return failure.code() == std::errc::no_space_on_device ||
               failure.code() == std::error_condition(EDQUOT, std::generic_category());
    } catch (...) {
    }
    return false;
}

void FileStorage::ReportOpeningError(const std::exception_ptr& error) const {
    if (!AnnounceIfDiskFull(error)) _logger.Exception(error);
}

bool FileStorage::AnnounceIfDiskFull(const std::exception_ptr& error) const {
    if (!IsDiskFullException(error)) return false;
    // Without a hub nobody is told, but the answer is still true, so ReportOpeningError() does not
    // log a full disk as an exception.
    if (_eventsHub) _eventsHub->Rise(DiskIsFullEventData{error});
    return true;
}

void FileStorage::WarnOfMissingStream(std::string_view localPath, FileMode mode, FileAccess access,
                                      FileShare share) const {
    // Uses the logger without the storage's tag, a raw pointer that may be null. After a failed
    // SaveFile() the details end in "Create Write ReadWrite, Delete".
    if (!_untaggedLogger) return;
    _untaggedLogger->Warning(
        "OpenFile IFileStream is null",
        {std::string(localPath), fmt::format("{} {} {}", NameOf(mode), NameOf(access), ShareText(share))});
}

}  // namespace Tessane
