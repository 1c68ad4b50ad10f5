/*
 * Looks a name up in the given folders from first to last, so a file in an earlier folder hides
 * its namesake in a later one.
 */
#include "engine/content/Package.h"

#include "engine/base/Files.h"

namespace Engine {

std::optional<std::filesystem::path> Package::FileHolding(std::string_view name) const {
    for (const auto& folder : _folders)
        if (auto file = FileInside(folder, name)) return file;
    return std::nullopt;
}

std::optional<std::string> Package::Read(std::string_view name) const {
    const auto file = FileHolding(name);
    return file ? ReadWholeFile(*file) : std::nullopt;
}

}  // namespace Engine
