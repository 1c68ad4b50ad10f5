#pragma once
#include <filesystem>

namespace Engine {

// An empty folder that is removed with all in it when this ends.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;

    const std::filesystem::path& Path() const { return _path; }
    void Write(const std::filesystem::path& name, std::string_view content) const;

private:
    std::filesystem::path _path;
};

}  // namespace Engine
