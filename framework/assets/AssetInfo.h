#pragma once
#include "engine/base/Namespaces.h"

#include <cstdint>
#include <optional>
#include <string>

namespace Tessane {

// Names one asset file.
struct AssetInfo {
    AssetInfo() = default;
    // The name comes from the server and becomes part of paths: one that is no plain file name counts as none.
    AssetInfo(std::uint64_t id, std::string fileName);

    bool IsEngineBundle() const { return Type == "client3d"; }
    bool IsEmpty() const { return ID == 0 && FileName.empty(); }
    bool NamesAFile() const { return ID != 0 && !FileName.empty(); }
    std::string ToString() const;  // for the log
    bool operator==(const AssetInfo&) const = default;

    std::uint64_t ID = 0;  // 0: no asset
    std::string FileName;  // on the content server and in the local folders; empty: none
    std::string Type;      // the extension, in lower case and without the dot
};

enum class AssetSource : std::int32_t {
    Unknown,
    Local,
    Remote,  // a downloaded copy
    Cache,   // the sprite cache
    Stream,  // shipped in the package, or installed from it
};

// The game's list of files.
class IFileIdToAssetConverter {
public:
    virtual ~IFileIdToAssetConverter() = default;

    virtual std::optional<AssetInfo> Convert(std::uint64_t fileId, bool raiseErrorOnFail) const = 0;
    virtual AssetInfo Convert(const std::string& shortName) const = 0;  // an empty one when there is none
};

}  // namespace Tessane
