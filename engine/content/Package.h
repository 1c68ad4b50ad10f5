#pragma once
#include "engine/base/Single.h"

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace Engine {

// The files that are shipped with the game, read-only, by their whole name below its folders: `content/`, and what the
// build has packed. Any thread may ask.
class Package : public Single<Package> {
public:
    explicit Package(std::vector<std::filesystem::path> folders) : _folders(std::move(folders)) {}

    std::optional<std::filesystem::path> FileHolding(std::string_view name) const;
    std::optional<std::string> Read(std::string_view name) const;

private:
    const std::vector<std::filesystem::path> _folders;
};

}  // namespace Engine
