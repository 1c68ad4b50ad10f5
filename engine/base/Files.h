// Whole files on the disk. Any thread may call these.
#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

std::optional<std::string> ReadWholeFile(const std::filesystem::path& file);  // none when it cannot be read

int WriteAll(int descriptor, std::string_view content);  // to an open file; answers the error number, or 0

// Makes the folder, and those above it that are missing, for their owner alone. One that is there keeps its rights.
void MakePrivateFolder(const std::filesystem::path& folder);

std::filesystem::path ScratchFolderIn(const std::filesystem::path& dataFolder);  // one for all who save there
// Removes what a crash has left in it. Files of the last hour stay: another program may be writing them.
void CleanScratchFolder(const std::filesystem::path& scratchFolder);

// What a saved file is safe from. PowerLoss waits for the disk, which may take longer than a frame.
enum class Outlasts { Crash, PowerLoss };

// Writes into `scratchFolder`, which must lie on the same disk, and renames the result over `file`: after a crash or
// on a full disk the old file is still whole. Makes missing folders. Throws std::system_error; it is a
// std::filesystem::filesystem_error when the file could not be made or put in place, a plain one when writing failed.
void SaveFileSafely(const std::filesystem::path& file, std::string_view content,
                    const std::filesystem::path& scratchFolder, Outlasts outlasts = Outlasts::Crash);
// Waits until the disk has what was written into a file, or the names of a folder's files. Failures are ignored.
void BringToDisk(const std::filesystem::path& path);

// Where `path` leads from the absolute `folder`; none when that is outside the folder. An absolute path inside the
// folder is fine.
std::optional<std::filesystem::path> PathInside(const std::filesystem::path& folder, const std::filesystem::path& path);
// The same, and none when no file lies there.
std::optional<std::filesystem::path> FileInside(const std::filesystem::path& folder, const std::filesystem::path& path);

std::filesystem::path ProgramFolder();  // where the running program lies
std::filesystem::path ProjectFolder();  // the nearest one above the program that holds "content"

}  // namespace Engine
