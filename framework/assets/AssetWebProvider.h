#pragma once
#include "engine/scene/Owner.h"
#include "framework/assets/AssetRequest.h"
#include "framework/assets/AssetsConfig.h"
#include "framework/assets/StreamingAssetLoader.h"

#include <deque>

namespace Tessane {

struct HttpAnswer;

// Decides where a file comes from: an earlier download, the files shipped with the game, or else the content server.
// A shipped file of a lower quality stands in until the one asked for has been downloaded. Main thread only.
class AssetWebProvider final : public Owner {
public:
    // `reader` and `verifier` must outlive it. `serverUrl` is asked at each download.
    AssetWebProvider(const ILogger& logger, AssetsConfig config, AssetFileReader& reader,
                     const GraphicFilesHelper& verifier, std::function<std::string()> serverUrl);

    bool IsCachedLocally(const AssetInfo& info) const;  // whether it, or a stand-in, can be had without a download
    void Load(std::shared_ptr<AssetRequest> request);   // completes or fails it, perhaps inside the call

    bool IsDownloading() const { return _downloadsInProgress > 0; }

    // The completed handle of a file that a shipped one has stood in for. It has no asset after a failure.
    Event<const AssetRef&> OnBetterFile;
    int& DelayMilliseconds;  // the reader's

private:
    using Request = std::shared_ptr<AssetRequest>;

    bool IsDownloaded(const AssetInfo& info) const;
    void LoadLocalFile(Request request);
    void LoadShippedFile(const Request& request);
    void DownloadBetterQualityBundle(const AssetInfo& wanted);
    void DownloadAsset(Request request);
    void ExecuteRequests();
    void StartDownload(const Request& request);
    void OnAnswer(const Request& request, const std::string& url, HttpAnswer& answer);
    void EndDownload();
    void OnDownloadError(AssetRequest& request, const std::string& error, const std::string& url, bool isImportant);

    const LoggerWrapper _logger;
    const AssetsConfig _config;
    AssetFileReader& _reader;
    StreamingAssetLoader _shipped;
    const std::function<std::string()> _serverUrl;
    std::deque<Request> _downloadQueue;  // by ascending priority
    std::uint32_t _downloadsInProgress = 0;
    std::vector<AssetRef> _betterFiles;  // on their way; nobody else holds them
};

}  // namespace Tessane
