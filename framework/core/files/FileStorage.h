#pragma once
#include "framework/core/files/FileStream.h"
#include "framework/core/log/ILogger.h"

namespace Tessane {

class EventsHub;

// Raised on the events hub when a file cannot be opened or saved for lack of room.
struct DiskIsFullEventData {
    std::exception_ptr Exception;
};

// The files that the client keeps, for any thread. Paths are relative to the data folder, with "/" between their
// components, or absolute and inside it. One that leads out of the folder does not resolve: it names nothing, and
// nothing can be made there.
class FileStorage {
public:
    using Paths = std::vector<std::string>;

    // Makes the folder, for its owner alone, if it is missing. `fileSystem` must outlive the storage.
    FileStorage(IFileSystem& fileSystem, const std::filesystem::path& dataFolder);

    // Call these at start-up, before other threads use the storage. Without them it logs and announces nothing.
    void SetLogger(const ILogger* logger);
    void SetEventsHub(EventsHub* eventsHub) { _eventsHub = eventsHub; }

    // Replaces the whole file, or leaves the old one as it is. False when the file cannot be made, which is reported as
    // by OpenFile. A failure while writing is thrown; a full disk is announced then too. A stream that is open on
    // the old file does not see the new one.
    bool SaveFile(std::string_view path, std::string_view data);
    // The same for what must outlast a loss of power. It waits for the disk, so it belongs on a pool thread. Every
    // failure is thrown, and neither logged nor announced.
    void SaveFileDurably(std::string_view path, std::string_view data);
    // None when the file cannot be opened, which is reported as by OpenFile.
    std::optional<std::string> LoadFile(std::string_view path);  // bytes; a failure while reading is thrown
    std::optional<std::string> LoadFile(std::string_view path, std::exception_ptr& readException);  // text

    // The modes that create a file also create its folders. Null when the path does not resolve; a failure is thrown,
    // and neither logged nor announced.
    std::shared_ptr<FileStream> OpenStream(std::string_view localPath, FileMode mode, FileAccess access);
    // The same, but null after a failure too: a full disk is announced, anything else is logged.
    std::shared_ptr<FileStream> GetFileStream(std::string_view localPath, FileMode mode, FileAccess access,
                                              FileShare share);
    // The stream is open for the time of the call. When there is none, a Warning is logged in place of the call.
    void OpenFile(std::string_view localPath, FileMode mode, FileAccess access, FileShare share,
                  const std::function<void(FileStream&)>& onStreamOpened);

    // Relative paths, sorted, of what has a name like the pattern ("*" and "?"). Empty for a missing folder; none after
    // a failure, which is logged.
    std::optional<Paths> GetAllFilesInDirectory(std::string_view localDirectoryPath, bool recursive = false,
                                                std::string_view searchPattern = "*") const;
    std::optional<Paths> GetAllDirectories(std::string_view localDirectoryPath, bool recursive = false,
                                           std::string_view searchPattern = "*") const;

    bool FileExists(std::string_view localPath) const;
    bool IsNothingAt(std::string_view localPath) const;  // for certain: a folder that cannot be entered may hold a file
    bool DirectoryExists(std::string_view localPath) const;
    bool RemoveFile(std::string_view localPath);                       // false when missing; a failure is logged
    bool RemoveDirectory(std::string_view localPath, bool recursive);  // false when missing; a failure is thrown

    // False, silently and with both files as they were, when it is refused or fails. A failure to make the
    // destination's folders is thrown.
    bool MoveFile(std::string_view source, std::string_view destination, bool overwrite);
    bool CopyFile(std::string_view source, std::string_view destination, bool overwrite);

    // The data folder joined with each component that is not empty; an absolute one replaces all before it.
    std::optional<std::string> GetAbsolutePath(std::initializer_list<std::string_view> localPath) const;
    static std::optional<std::string> GetRelativePath(std::string_view basePath, std::string_view fullPath);
    static Paths GetAllPathComponents(std::string_view path);
    static bool IsDiskFullException(const std::exception_ptr& error);
    bool AnnounceIfDiskFull(const std::exception_ptr& error) const;  // answers whether the disk is full

    const std::string PersistentDataPath;

private:
    using Transfer = std::function<void(const std::filesystem::path& from, const std::filesystem::path& to)>;

    std::optional<std::filesystem::path> Resolve(const std::filesystem::path& localPath) const;
    std::optional<Paths> List(std::string_view localDirectoryPath, bool recursive, std::string_view searchPattern,
                              std::filesystem::file_type type) const;
    bool TransferFile(std::string_view source, std::string_view destination, bool overwrite, const Transfer& transfer);
    std::optional<std::string> Load(std::string_view path, std::optional<std::string> (FileStream::*read)());
    void ReportOpeningError(const std::exception_ptr& error) const;
    void WarnOfMissingStream(std::string_view localPath, FileMode mode, FileAccess access, FileShare share) const;

    IFileSystem& _fileSystem;
    const std::filesystem::path _scratchFolder;
    mutable std::mutex _mutex;  // never held while logging: whoever listens to the log may use the storage
    const ILogger* _untaggedLogger = nullptr;
    LoggerWrapper _logger;
    EventsHub* _eventsHub = nullptr;
};

}  // namespace Tessane
