#pragma once
#include "framework/assets/AssetBundleUnloadHelper.h"
#include "framework/assets/LoadedAssets.h"
#include "framework/core/log/ILogger.h"

#include <deque>

namespace Tessane {

class AssetRequest;

// Turns downloaded, installed and shipped files into assets. Reading and decoding happen in the background, two files
// at a time. Every request that it is given is completed or failed on the main thread; a released one is not decoded.
class AssetFileReader final : public Owner {
public:
    AssetFileReader(const ILogger& logger, Ref<AssetBundleUnloadHelper> unloadHelper);

    static bool CanRead(std::string_view type);  // "client3d" and "png"; any other fails with an Error

    // A file in the data folder. It is deleted when it is no bundle or picture. Then the request's next copy is tried.
    void Load(std::shared_ptr<AssetRequest> request, std::string path);
    // A file in the package. A bundle's unloading is recorded under `trackingName`.
    void LoadFromPackage(std::shared_ptr<AssetRequest> request, std::string path, std::string trackingName);

    int DelayMilliseconds = 0;  // in developer builds, each file takes that much longer

private:
    struct Job {
        std::shared_ptr<AssetRequest> Request;
        std::string Path, TrackingName;
        bool IsInPackage = false;
    };

    Routine Enqueue(Job job);
    void ReadNext();
    Routine Finish(Job job, BundleContent content);
    LoadedAssets OpenBundle(const Job& job, BundleContent content) const;

    const LoggerWrapper _logger, _bundleLogger, _pngLogger;
    const Ref<AssetBundleUnloadHelper> _unloadHelper;
    std::deque<Job> _queue;
    int _beingRead = 0;
};

}  // namespace Tessane
