#pragma once
#include "framework/assets/AssetInfo.h"
#include "framework/assets/LoadedAssets.h"
#include "framework/core/log/ILogger.h"

namespace Tessane {

class AssetHandle;
using AssetRef = std::shared_ptr<AssetHandle>;

// One asset file, shared by all who use it. The asset stays loaded while anybody holds an AssetRef, and a load that
// nobody holds any more is given up. A handle that is completed without an asset has failed. Main thread only.
class AssetHandle : public std::enable_shared_from_this<AssetHandle> {
public:
    AssetHandle(LoggerWrapper logger, AssetInfo info);  // through std::make_shared
    static AssetRef EmptyAssetHandle();                 // completed, without an asset

    const AssetInfo& Info() const { return _info; }
    AssetSource Source() const { return _source; }
    bool IsCompleted() const { return _isCompleted; }
    bool HasFailed() const { return _isCompleted && !_assets; }
    bool IsStandIn() const { return _isStandIn; }  // a shipped file, which a better one is still to replace
    const LoadedAssets& Resource() const { return _assets; }

    // T is Sprite, Template, or a struct with Field members: see AssetAs.
    template <class T>
    bool HasAsset() const {
        return static_cast<bool>(GetAsset<T>());
    }
    template <class T>
    auto GetAsset() const {
        return AssetAs<T>(_assets.Main);
    }
    template <class T>  // of the bundle, in its order; those of another type are empty
    auto GetAllAssets() const {
        std::vector<decltype(GetAsset<T>())> all;
        if (!_assets.Bundle) return all;
        for (const BundleAsset& asset : _assets.Bundle->Assets) all.push_back(AssetAs<T>(asset));
        return all;
    }

    void OnCompleted(Callback<> callback);  // once; inside the call when it is completed already, so add it last
    void OnUpdated(Callback<> callback);    // whenever a better file has taken the place of the asset

    // ---- For those who load.

    void SetResource(LoadedAssets assets, AssetSource source);  // completes it; a second time is an Error
    void ChangeAssetToLoad(const AssetInfo& info);              // to another file of the same id
    void UpdateResource(const AssetHandle& newer);              // one without an asset changes nothing

private:
    const LoggerWrapper _logger;
    AssetInfo _info;
    AssetSource _source = AssetSource::Unknown;
    bool _isCompleted = false, _isStandIn = false;
    LoadedAssets _assets;
    std::vector<Callback<>> _onCompleted, _onUpdated;
};

}  // namespace Tessane
