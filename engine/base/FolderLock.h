#pragma once
#include <filesystem>

namespace Engine {

// Keeps a second program from a folder, where each would save its own stale state over the other's. It ends with this
// object or with the process, however that ends, and leaves no file behind.
class FolderLock {
public:
    explicit FolderLock(const std::filesystem::path& folder);  // makes it if it is missing; throws when it is in use
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;
    ~FolderLock();

private:
    int _descriptor;
};

}  // namespace Engine
