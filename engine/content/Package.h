#pragma once
#include "engine/base/Single.h"

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace Engine {

// The read-only files that are shipped with the game: `content/`, and what the build has packed. A file's name is its
// whole path below these folders. Any thread may ask.
class Package : public Single<Package> {
public:
    explicit Package(std::vector<std::filesystem::path> folders) : _folders(std::move(folders)) {}

    std::optional<std::filesystem::path> FileHolding(std::string_view name) const;
    std::optional<std::string> Read(std::string_view name) const;

private:
    const std::vector<std::filesystem::path> _folders;
};

}  // namespace Engine
