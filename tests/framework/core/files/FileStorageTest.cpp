/*
 * Checks a storage that keeps its files inside one folder: how it resolves paths, opens, saves,
 * lists, moves and reads, and how it fails. Calls go through _storage to _disk, which can be told
 * to be full. Failures come back as results, exceptions or lines in _log, and a full disk as an
 * event that passes through _hub and waits for a tick of _dispatcher. OnDisk reads past the
 * storage, so it shows what has really reached the file.
 */
#include "framework/core/files/FileStorage.h"

#include "engine/base/Files.h"
#include "framework/core/events/EventsHub.h"
#include "framework/core/threading/Dispatcher.h"
#include "tests/support/engine/EngineTest.h"
#include "tests/support/framework/FullDiskFileSystem.h"
#include "tests/support/framework/RecordingLogger.h"

namespace Tessane {
namespace {

namespace fs = std::filesystem;
using namespace std::string_literals;
using namespace testing;

class FileStorageTest : public EngineTest {
protected:
    FileStorageTest() {
        _storage.SetLogger(&_log);
        _storage.SetEventsHub(&_hub);
        _owner.Listen<DiskIsFullEventData>([this](const DiskIsFullEventData& event) {
            EXPECT_TRUE(FileStorage::IsDiskFullException(event.Exception));
            ++_notices;
        });
    }
    // A line that a test provokes and does not take fails it here, so a test that takes none also
    // proves that nothing was logged.
    ~FileStorageTest() override { EXPECT_THAT(_log.TakeLines(), IsEmpty()); }

    std::shared_ptr<FileStream> Open(std::string_view path, FileMode mode, FileAccess access = FileAccess::ReadWrite) {
        return _storage.GetFileStream(path, mode, access, FileShare::Read);
    }
    std::optional<std::string> OnDisk(const fs::path& path) { return ReadWholeFile(_folder / path); }
    int TakeNotices() {
        // The hub delivers through the dispatcher, so an announcement is not counted before this
        // tick.
        _dispatcher.Tick();
        return std::exchange(_notices, 0);
    }

    // The order matters: the hub is built from the log and the dispatcher, and the storage from
    // the disk and this path.
    const fs::path _folder = _data.Path() / "kept";
    RecordingLogger _log;
    FullDiskFileSystem _disk;
    Dispatcher _dispatcher{_application->QuittingEvent};
    EventsHub _hub{_log, _dispatcher};
    FileStorage _storage{_disk, _folder};
    int _notices = 0;
};

TEST_F(FileStorageTest, ItsFolderIsItsOwnersAlone) {
    EXPECT_EQ(fs::status(_folder).permissions(), fs::perms::owner_all);
}

TEST_F(FileStorageTest, PathsInsideTheFolderResolve) {
    const std::string inside = _folder / "a/b.png";
    EXPECT_EQ(_storage.GetAbsolutePath({}), _folder.string());
    EXPECT_EQ(_storage.GetAbsolutePath({"", ""}), _folder.string());
    EXPECT_EQ(_storage.GetAbsolutePath({"a", "", "b.png"}), inside);
    // The folder a/c need not exist for the dots to resolve: a/c/../b.png gives a/b.png.
    EXPECT_EQ(_storage.GetAbsolutePath({"a/c", "../b.png"}), inside);
    // An absolute part replaces what stands before it and is accepted because it lies in the
    // folder.
    EXPECT_EQ(_storage.GetAbsolutePath({"other", inside}), inside);
    EXPECT_TRUE(_storage.SaveFile(inside, "picture"));
    EXPECT_EQ(_storage.LoadFile("a/b.png"), "picture");
}

TEST_F(FileStorageTest, APathThatLeavesTheFolderNamesNothing) {
    _data.Write("theirs", "untouched");
    // The name kept2 begins with kept, so a plain comparison of the texts' beginnings would take
    // this file for one inside the folder.
    _data.Write("kept2/theirs", "untouched");
    _storage.SaveFile("ours", "text");
    // System calls end a path at its first null, so "ours\0.png" would reach the existing file
    // ours if it were let through; the s suffix keeps the null in the string. The scratch folder
    // does lie inside, but it is closed to callers.
    const std::string paths[] = {
        "../theirs",   "a/../../theirs", _data.Path() / "theirs", _data.Path() / "kept2/theirs", "..",
        "ours\0.png"s, ".scratch",       "a/../.scratch/x"};
    for (const std::string& path : paths) {
        SCOPED_TRACE(path);
        EXPECT_FALSE(_storage.GetAbsolutePath({path}));
        // In these pairs the second call runs because the first has returned false.
        EXPECT_FALSE(_storage.FileExists(path) || _storage.DirectoryExists(path));
        EXPECT_FALSE(_storage.RemoveFile(path) || _storage.RemoveDirectory(path, true));
        EXPECT_FALSE(_storage.MoveFile("ours", path, true) || _storage.CopyFile(path, "ours", true));
        EXPECT_FALSE(Open(path, FileMode::Create));
        // A refused path lists as empty, not as none, which is kept for a listing that fails.
        EXPECT_THAT(_storage.GetAllFilesInDirectory(path), testing::Optional(IsEmpty()));
        EXPECT_FALSE(_storage.SaveFile(path, "new") || _storage.LoadFile(path));
        // The two lines come from SaveFile and LoadFile; the other calls refuse without logging.
        EXPECT_THAT(_log.TakeLines(), ElementsAre(EndsWith("| Create Write ReadWrite, Delete"), EndsWith("Read Read")));
    }
    EXPECT_EQ(OnDisk("../theirs"), "untouched");
    EXPECT_EQ(OnDisk("../kept2/theirs"), "untouched");
}

TEST(FileStoragePaths, RelativePaths) {
    const struct {
        const char *Base, *Full;
        std::optional<std::string> Expected;
    } cases[] = {{"/data/game", "/data/game/logs/1.log", "logs/1.log"},
                 {"C:\\data\\game\\", "/data//game/a", "a"},
                 {"/data/game", "/data/Game/game", "Game/game"},
                 {"/data/game", "/data/game", {}},
                 {"/data/game/a", "/data/b", {}},
                 {"/data", "/other/a", {}},
                 {"", "/data/a", {}}};
    for (const auto& c : cases) EXPECT_EQ(FileStorage::GetRelativePath(c.Base, c.Full), c.Expected) << c.Full;
}

TEST_F(FileStorageTest, EachModeOnAMissingAndOnAnOldFile) {
    const struct {
        FileMode Mode;
        std::optional<std::string> Missing, Old;  // the file after "+" is written; none: it does not open
    } cases[] = {{FileMode::CreateNew, "+", {}},        {FileMode::Create, "+", "+"},  {FileMode::Open, {}, "old+"},
                 {FileMode::OpenOrCreate, "+", "old+"}, {FileMode::Truncate, {}, "+"}, {FileMode::Append, "+", "old+"}};
    for (const auto& c : cases) {
        SCOPED_TRACE(static_cast<int>(c.Mode));
        // Reads the file while the stream is still open, so the flush asked of Write must already
        // have brought the + to disk.
        const auto write = [&]() -> std::optional<std::string> {
            const auto stream = Open("a/b/c.txt", c.Mode, FileAccess::Write);
            EXPECT_EQ(_log.TakeLines().size(), stream ? 0u : 1u);
            if (!stream) return std::nullopt;
            stream->Write("+", true);
            return OnDisk("a/b/c.txt");
        };
        _storage.RemoveDirectory("a", true);
        EXPECT_EQ(write(), c.Missing);
        // The modes that create a missing file create its folders too; Open and Truncate must
        // leave no folder behind when they fail.
        EXPECT_EQ(_storage.DirectoryExists("a"), c.Missing.has_value());
        _storage.SaveFile("a/b/c.txt", "old");
        EXPECT_EQ(write(), c.Old);
    }
    // Truncating needs write access, and the refusal must come before the file is emptied: the
    // old+ of the last case is still there at the end.
    EXPECT_FALSE(Open("a/b/c.txt", FileMode::Truncate, FileAccess::Read));
    EXPECT_FALSE(Open("a", FileMode::Open, FileAccess::Read));
    EXPECT_THAT(_log.TakeLines(), SizeIs(2));
    EXPECT_EQ(OnDisk("a/b/c.txt"), "old+");
}

TEST_F(FileStorageTest, WhatCannotBeOpenedIsLoggedAndNotThrown) {
    std::exception_ptr error;
    // A missing file is logged but leaves error null. A text that cannot be decoded sets it, so
    // the caller can tell the two apart.
    EXPECT_FALSE(_storage.LoadFile("missing", error));
    EXPECT_FALSE(error);
    EXPECT_THAT(_log.TakeLines(), ElementsAre(AllOf(StartsWith("Exception: "), HasSubstr("missing")),
                                              "Warning: OpenFile IFileStream is null | missing | Open Read Read"));

    _storage.SaveFile("folder/file", "text");
    // The first path is a folder, the second runs through a file as if that were a folder.
    for (const char* path : {"folder", "folder/file/below"}) {
        EXPECT_FALSE(_storage.SaveFile(path, "text"));
        EXPECT_THAT(_log.TakeLines(), ElementsAre(StartsWith("Exception: "), StartsWith("Warning: OpenFile")));
    }
    // A save that fails must not leave its half-made file in the scratch folder.
    EXPECT_TRUE(fs::is_empty(ScratchFolderIn(_folder)));
    EXPECT_FALSE(_storage.SaveFile("", "text") || _storage.LoadFile(""));
    EXPECT_EQ(TakeNotices(), 0);
}

TEST_F(FileStorageTest, TheNextStartRemovesWhatACrashHasLeftAndNothingThatIsBeingWritten) {
    const fs::path scratch = ScratchFolderIn(_folder);
    for (const char* file : {"kept/.scratch/left", "kept/.scratch/new"}) _data.Write(file, "half a file");
    fs::last_write_time(scratch / "left", fs::file_time_type::clock::now() - std::chrono::hours(2));
    // The constructor does the cleaning, and _storage was built before these files existed, so it
    // takes a second storage. Age decides: the file of two hours ago goes, the fresh one stays,
    // because another storage may still be writing it.
    const FileStorage next(_disk, _folder);
    EXPECT_FALSE(fs::exists(scratch / "left"));
    EXPECT_TRUE(fs::exists(scratch / "new"));
}

TEST_F(FileStorageTest, AFullDiskIsAnnouncedAndTheOldFileStays) {
    _storage.SaveFile("settings", "login");
    _storage.SaveFile("backup", "older");
    _disk.IsFull = true;

    // A full disk shows itself differently in each call: opening gives null, saving throws,
    // copying gives false. None of them logs a line.
    EXPECT_FALSE(Open("new", FileMode::Create));
    EXPECT_EQ(TakeNotices(), 1);
    EXPECT_THROW(_storage.SaveFile("settings", "newer"), std::system_error);
    EXPECT_EQ(TakeNotices(), 1);
    EXPECT_FALSE(_storage.CopyFile("settings", "backup", true));
    // Write only holds the text back here, so the failure comes after the callback has returned
    // and must still reach the caller.
    EXPECT_THROW(_storage.OpenFile("settings", FileMode::Append, FileAccess::Write, FileShare::None,
                                   [](FileStream& stream) { stream.Write("more", false); }),
                 std::system_error);

    EXPECT_EQ(OnDisk("settings"), "login");
    EXPECT_EQ(OnDisk("backup"), "older");
    // The wording of a message does not make an exception a full disk.
    EXPECT_FALSE(FileStorage::IsDiskFullException(std::make_exception_ptr(std::runtime_error("Disk Full"))));
}

TEST_F(FileStorageTest, TheSystemsOwnFullDiskIsRecognized) {
    try {
        // On Linux this device opens like a file and refuses each write with the error of a full
        // disk.
        FileSystem().Open("/dev/full", FileMode::Open, FileAccess::Write)->Append("text");
        FAIL();
    } catch (...) {
        EXPECT_TRUE(FileStorage::IsDiskFullException(std::current_exception()));
    }
}

TEST_F(FileStorageTest, ListsAndRemoves) {
    for (const char* path : {"a/2.log", "a/1.log", "a/[1].txt", "a/b/3.log", "a/b/c/4.txt", "top"})
        _storage.SaveFile(path, "");
    _data.Write("kept/.scratch/left.log", "by a crash");

    // The order is that of the byte values, where digits come before the bracket. Subfolders are
    // not searched unless the second argument asks for it.
    EXPECT_THAT(*_storage.GetAllFilesInDirectory("a"), ElementsAre("a/1.log", "a/2.log", "a/[1].txt"));
    EXPECT_THAT(*_storage.GetAllFilesInDirectory("", true, "*.log"), ElementsAre("a/1.log", "a/2.log", "a/b/3.log"));
    // Brackets stand for themselves in a pattern, unlike in a shell, and the question mark takes
    // the single character 1.
    EXPECT_THAT(*_storage.GetAllFilesInDirectory("a/", false, "[?].*"), ElementsAre("a/[1].txt"));
    EXPECT_THAT(*_storage.GetAllDirectories(""), ElementsAre("a"));
    EXPECT_THAT(*_storage.GetAllDirectories("a", true), ElementsAre("a/b", "a/b/c"));
    EXPECT_THAT(_storage.GetAllFilesInDirectory("missing"), testing::Optional(IsEmpty()));

    EXPECT_TRUE(_storage.RemoveFile("top"));
    EXPECT_FALSE(_storage.RemoveFile("top") || _storage.RemoveFile("a") || _storage.RemoveDirectory("a/1.log", true));
    // A folder that still has content throws when its removal is not recursive, where a wrong kind
    // of path merely gives false.
    EXPECT_THROW(_storage.RemoveDirectory("a", false), fs::filesystem_error);
    EXPECT_TRUE(_storage.RemoveDirectory("a", true));
    EXPECT_THAT(*_storage.GetAllFilesInDirectory("", true), IsEmpty());

    // A link to itself cannot be resolved. That is a failure, so the listing is none and not the
    // empty list that a missing folder gives.
    fs::create_symlink("loop", _folder / "loop");
    EXPECT_FALSE(_storage.GetAllFilesInDirectory("loop"));
    EXPECT_FALSE(_storage.RemoveFile("loop"));
    EXPECT_THAT(_log.TakeLines(), ElementsAre(StartsWith("Exception: "), StartsWith("Exception: ")));
}

TEST_F(FileStorageTest, MovesAndCopies) {
    // The cases build on each other: the first makes the folder new, and the last needs it there
    // to show that overwriting does not replace a folder by a file.
    const struct {
        const char *From, *To;
        bool Overwrite, Done;
        std::optional<std::string> ThenAtDestination;
    } cases[] = {{"a", "new/folder/c", false, true, "A"}, {"a", "b", false, false, "B"}, {"a", "b", true, true, "A"},
                 {"missing", "b", true, false, "B"},      {"a", "./a", true, true, "A"}, {"a", "new", true, false, {}}};
    for (const auto transfer : {&FileStorage::MoveFile, &FileStorage::CopyFile}) {
        // Without this the copying round would find new/folder/c from the moving round, and its
        // first case may not overwrite.
        _storage.RemoveDirectory("new", true);
        for (const auto& c : cases) {
            SCOPED_TRACE(c.From + " to "s + c.To);
            _storage.SaveFile("a", "A");
            _storage.SaveFile("b", "B");
            EXPECT_EQ((_storage.*transfer)(c.From, c.To, c.Overwrite), c.Done);
            EXPECT_EQ(OnDisk(c.To), c.ThenAtDestination);
            // Moving a file onto itself counts as done but must not delete it.
            const bool isGone = transfer == &FileStorage::MoveFile && c.Done && c.To != "./a"s;
            EXPECT_EQ(_storage.FileExists("a"), !isGone);
        }
    }
}

TEST_F(FileStorageTest, AStreamWritesWhenFlushedOrClosed) {
    const auto stream = Open("file", FileMode::Create);
    EXPECT_FALSE(stream->Write("", false));
    // Text that is held back comes with a flusher; a write that flushes at once returns none.
    const auto flusher = stream->Write("one ", false);
    EXPECT_EQ(OnDisk("file"), "");
    flusher.value().Flush();
    EXPECT_EQ(OnDisk("file"), "one ");
    EXPECT_FALSE(stream->Write(std::vector<std::string>{"a", "", "b"}, true));
    stream->Write("last", false);
    stream->Dispose();

    // The flusher outlives the stream's closing and then does nothing, just as late writes and
    // reads have no effect.
    flusher->Flush();
    EXPECT_FALSE(stream->Write("late", false) || stream->ReadString());
    EXPECT_THAT(stream->ReadLines(), IsEmpty());
    EXPECT_EQ(OnDisk("file"), "one a\nb\nlast");
}

TEST_F(FileStorageTest, AStreamReadsLinesAndStillWritesAtTheEnd) {
    _storage.SaveFile("file", "1\n2\r\n3\r\n\n5\r6\n");
    const auto stream = Open("file", FileMode::Open);
    // Skips two lines and takes three. A lone carriage return ends a line as well, which is why 5
    // and 6 are separate.
    EXPECT_THAT(stream->ReadLines(2, 3), ElementsAre("3", "", "5"));
    stream->Write("7", false);
    std::string all;
    // Starts again from the first line, wherever the last read stopped, and sees the 7 although it
    // was not flushed.
    stream->ProcessLines([&](const std::string& line) { all += line + ","; });
    EXPECT_EQ(all, "1,2,3,,5,6,7,");
}

TEST_F(FileStorageTest, AByteOrderMarkTellsTheEncodingOfAText) {
    std::exception_ptr error;
    // The s suffix keeps the nulls in the strings. The last text begins with the same two bytes as
    // the third, so the longer mark has to be tried first.
    for (const std::string& bytes : {"a€"s, "\xEF\xBB\xBF\x61€"s, "\xFF\xFE\x61\0\xAC\x20"s, "\xFE\xFF\0\x61\x20\xAC"s,
                                     "\xFF\xFE\0\0\x61\0\0\0\xAC\x20\0\0"s}) {
        _storage.SaveFile("file", bytes);
        // With error the text is decoded and loses its mark; without it the bytes come back as
        // they are.
        EXPECT_EQ(_storage.LoadFile("file", error), "a€");
        EXPECT_EQ(_storage.LoadFile("file"), bytes);
    }
    // One byte after the mark is half a character unit, so decoding fails and sets error.
    _storage.SaveFile("file", "\xFF\xFE\x61");
    EXPECT_FALSE(_storage.LoadFile("file", error));
    EXPECT_TRUE(error);
}

}  // namespace
}  // namespace Tessane
