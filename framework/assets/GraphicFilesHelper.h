#pragma once
#include "engine/scene/Owner.h"
#include "framework/core/Services.h"
#include "framework/ui/settings/DeviceMemoryProfile.h"

#include <map>

namespace Tessane {

// Keeps the client in step with the server's lists of graphics files, one for each quality. After the first list of a
// run it deletes the downloads that are named no more. Needs the core services; main thread only.
class GraphicFilesHelper final : public Owner {
public:
    struct FileInfo {
        std::uint64_t Id = 0;
        std::string Name;
        std::int32_t Quality = 0;
    };
    using FileList = std::map<std::uint64_t, FileInfo>;      // by file id
    using ListCallback = Callback<std::optional<FileList>>;  // none: the download failed
    using DownloadQualityGraphicsList = std::function<void(DeviceGraphicsQuality, ListCallback)>;

    GraphicFilesHelper(std::function<std::int64_t()> remoteTimestamp, DeviceGraphicsQuality quality,
                       DownloadQualityGraphicsList download);

    // Fetches the list of the lowest quality, then the device's own. True: an update has started, and `onFinished` is
    // called at its end, good or bad. False: nothing has started, and there is no call.
    bool UpdateIfRequired(Callback<> onFinished = {});
    // Lets another update start: an answer may never come after a pause. If it does come, it still counts.
    void ResetUpdate();

    // Whether the last list of the lowest quality gives exactly this name for the id.
    bool IsValidForLowestQuality(std::uint64_t id, std::string_view fileName) const;

    std::int64_t LocalUpdateTimestamp() const { return _localUpdateTimestamp; }  // 0 until an update has succeeded
    std::int64_t RemoteUpdateTimestamp() const { return _remoteTimestamp ? _remoteTimestamp() : 0; }
    bool IsUpdateInProgress() const { return _isUpdateInProgress; }
    bool IsUpdateRequired() const { return _localUpdateTimestamp != RemoteUpdateTimestamp(); }
    bool CanStartUpdate() const { return !_isUpdateInProgress && IsUpdateRequired(); }
    bool IsClearRequired() const { return _isClearRequired; }

private:
    void TakeLowestQualityList(const std::optional<FileList>& list, const Callback<>& onFinished);
    void FinishUpdate(const std::optional<FileList>& list, const Callback<>& onFinished);

    const std::function<std::int64_t()> _remoteTimestamp;
    const DeviceGraphicsQuality _quality;
    const DownloadQualityGraphicsList _download;
    FileList _lowestQualityList;
    std::int64_t _localUpdateTimestamp = 0;
    std::int64_t _serverUpdateTimestamp = 0;  // as it was when the last update started
    bool _isUpdateInProgress = false;
    bool _isClearRequired = true;
};

}  // namespace Tessane
