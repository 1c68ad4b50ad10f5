#pragma once
#include "framework/assets/AssetHandle.h"

namespace Tessane {

// One load on its way, passed around as a shared_ptr. It does not keep its handle alive. Whoever is given one ends it
// exactly once, with Complete or Fail, also when it is released: until then it counts as in progress. Main thread only.
class AssetRequest {
public:
    AssetRequest(LoggerWrapper logger, const AssetRef& handle, bool isCachedLocally);

    const AssetInfo& Info() const { return _info; }
    AssetRef Handle() const { return _handle.lock(); }     // none once it is released
    bool IsReleased() const { return _handle.expired(); }  // nobody waits for it any more
    void ChangeAssetToLoad(const AssetInfo& info);         // its own and its handle's

    void Complete(LoadedAssets assets);
    void Fail() { Complete({}); }
    // The file is damaged or missing. The next copy is tried, if whoever chose this one has named another.
    static void TakeNextCopy(const std::shared_ptr<AssetRequest>& request);
    Routine WaitBeforeBundleLoad() const { return BeforeBundleLoad ? BeforeBundleLoad() : Routine(); }
    std::string ToString() const;  // for the log

    const bool IsCachedLocally;  // needs no download
    int Priority = 0;            // of its download: lower first
    AssetSource Source = AssetSource::Unknown;
    std::function<Routine()> BeforeBundleLoad;
    std::function<void(const std::shared_ptr<AssetRequest>&)> NextCopy;
    Callback<const LoadedAssets&> OnCompleted;  // the loading process's; before the handle completes

private:
    const LoggerWrapper _logger;
    const std::weak_ptr<AssetHandle> _handle;
    AssetInfo _info;
};

}  // namespace Tessane
