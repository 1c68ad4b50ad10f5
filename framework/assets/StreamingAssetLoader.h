#pragma once
#include "framework/assets/AssetInfo.h"
#include "framework/assets/StreamingAssetInfo.h"

#include <memory>
#include <unordered_map>
#include <unordered_set>

namespace Tessane {

class AssetFileReader;
class AssetRequest;
class GraphicFilesHelper;

// Serves the files that are shipped with the game. It reads their list once; without one it has none. Main thread only.
class StreamingAssetLoader {
public:
    static constexpr const char* ANDROID_BUNDLE = "base.apk";  // all bundles in the package are tracked under this name

    // `reader` and `verifier` must outlive it.
    StreamingAssetLoader(const ILogger& logger, AssetFileReader& reader, const GraphicFilesHelper& verifier);

    bool HasExactAsset(const AssetInfo& info) const { return _fileNames.contains(info.FileName); }
    // A shipped file may stand in for another only while the server's list of the lowest quality still names it.
    bool HasAssetWithDifferentQuality(std::uint64_t id) const;
    bool HasAsset(const AssetInfo& info) const { return HasExactAsset(info) || HasAssetWithDifferentQuality(info.ID); }
    const StreamingAssetInfo* GetStreamingAssetInfo(std::uint64_t id) const;  // null when the id is not shipped

    // The installed copy if there is one, else the file in the package. Completes or fails it, perhaps inside the call.
    void Load(const std::shared_ptr<AssetRequest>& request);

private:
    void LoadFromPackage(const std::shared_ptr<AssetRequest>& request);

    const LoggerWrapper _logger;
    AssetFileReader& _reader;
    const GraphicFilesHelper& _verifier;
    std::unordered_set<std::string> _fileNames;
    std::unordered_map<std::uint64_t, StreamingAssetInfo> _filesById;
};

}  // namespace Tessane
