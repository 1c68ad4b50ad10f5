#pragma once
#include "framework/core/files/FileSystem.h"

#include <atomic>
#include <system_error>

namespace Tessane {

// The real disk, which has no room left while `IsFull` is set: no file can be made, and no byte written. While
// `IsUnreadable` is set, no file can be read.
class FullDiskFileSystem final : public FileSystem {
public:
    std::unique_ptr<IFile> Open(const std::filesystem::path& file, FileMode mode, FileAccess access) override {
        if (access != FileAccess::Read && !std::filesystem::exists(file)) NeedRoom();
        return std::make_unique<File>(*this, FileSystem::Open(file, mode, access));
    }
    // Fails while writing, as a real disk does. No test loses power, so none waits for the real disk.
    void Save(const std::filesystem::path& file, std::string_view content, const std::filesystem::path& scratchFolder,
              Outlasts outlasts) override {
        if (outlasts == Outlasts::PowerLoss) {
            ++DurableSaves;
            IsBusy.wait(true);
        }
        NeedRoom();
        FileSystem::Save(file, content, scratchFolder, Outlasts::Crash);
    }

    std::atomic<bool> IsFull = false, IsUnreadable = false;
    std::atomic<bool> IsBusy = false;   // holds up the durable saves, until it is reset and notified
    std::atomic<int> DurableSaves = 0;  // that were begun

private:
    struct File final : IFile {
        File(const FullDiskFileSystem& disk, std::unique_ptr<IFile> real) : Disk(disk), Real(std::move(real)) {}
        std::string ReadAll() override {
            if (Disk.IsUnreadable) throw std::system_error(std::make_error_code(std::errc::io_error));
            return Real->ReadAll();
        }
        void Append(std::string_view bytes) override {
            Disk.NeedRoom();
            Real->Append(bytes);
        }
        const FullDiskFileSystem& Disk;
        std::unique_ptr<IFile> Real;
    };

    void NeedRoom() const {
        if (IsFull) throw std::system_error(std::make_error_code(std::errc::no_space_on_device));
    }
};

}  // namespace Tessane
