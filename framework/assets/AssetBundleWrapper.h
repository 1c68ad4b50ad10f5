#pragma once
#include "framework/assets/AssetBundleUnloadHelper.h"

namespace Engine {
class AssetBundle;
}

namespace Tessane {

// One loaded bundle, which is unloaded when the last of its holders lets go. Main thread only.
class AssetBundleWrapper {
public:
    // `trackingName` is the file's name, or that of the package which holds it.
    AssetBundleWrapper(Ref<AssetBundleUnloadHelper> unloadHelper, std::shared_ptr<const AssetBundle> bundle,
                       std::string trackingName)
        : Bundle(std::move(bundle)), _unloadHelper(std::move(unloadHelper)), _trackingName(std::move(trackingName)) {}
    AssetBundleWrapper(const AssetBundleWrapper&) = delete;
    ~AssetBundleWrapper() {
        if (_unloadHelper) _unloadHelper->UnloadBundle(_trackingName);
    }

    const std::shared_ptr<const AssetBundle> Bundle;

private:
    const Ref<AssetBundleUnloadHelper> _unloadHelper;
    const std::string _trackingName;
};

}  // namespace Tessane
