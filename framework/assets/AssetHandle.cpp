#include "framework/assets/AssetHandle.h"

namespace Tessane {

namespace {

// A handle may be kept for the whole run, while those who ask for it come and go.
void Add(std::vector<Callback<>>& callbacks, Callback<> callback) {
    std::erase_if(callbacks, [](const Callback<>& former) { return !former.IsLive(); });
    callbacks.push_back(std::move(callback));
}

// Takes its own list, since a callback may add another. One that throws must not leave the other holders waiting.
void CallAll(std::vector<Callback<>> callbacks, const ILogger& logger) {
    for (const Callback<>& callback : callbacks) {
        try {
            callback();
        } catch (...) {
            logger.Exception(std::current_exception());
        }
    }
}

}  // namespace

AssetHandle::AssetHandle(LoggerWrapper logger, AssetInfo info) : _logger(std::move(logger)), _info(std::move(info)) {}

AssetRef AssetHandle::EmptyAssetHandle() {
    const auto handle = std::make_shared<AssetHandle>(LoggerWrapper(), AssetInfo());
    handle->SetResource({}, AssetSource::Unknown);
    return handle;
}

void AssetHandle::OnCompleted(Callback<> callback) {
    if (!_isCompleted) return Add(_onCompleted, std::move(callback));
    const AssetRef held = shared_from_this();  // the callback may let go of it
    callback();
}

void AssetHandle::OnUpdated(Callback<> callback) { Add(_onUpdated, std::move(callback)); }

void AssetHandle::SetResource(LoadedAssets assets, AssetSource source) {
    if (_isCompleted) return _logger.Error("cannot set resource more than once: " + _info.ToString());
    _isCompleted = true;
    _source = source;
    _assets = std::move(assets);
    if (!_info.IsEmpty()) _logger.Info("asset handle resource set: " + _info.ToString());

    const AssetRef held = shared_from_this();
    CallAll(std::exchange(_onCompleted, {}), _logger);  // dropped afterwards: one of them may hold this handle
}

void AssetHandle::ChangeAssetToLoad(const AssetInfo& info) {
    if (info.ID != _info.ID)
        return _logger.Error("cannot change asset to load from:\n" + _info.ToString() + "\nto\n" + info.ToString());
    _logger.Info("changing asset to load\nfrom:" + _info.ToString() + "\nto:" + info.ToString());
    _info = info;
    _isStandIn = true;
}

void AssetHandle::UpdateResource(const AssetHandle& newer) {
    if (!newer._assets) return _logger.Info("not updating asset, bundle is not valid\n" + newer._info.ToString());
    _logger.Info("asset updated (released: False)\ncurrent:" + _info.ToString() + "\nnew:" + newer._info.ToString());
    _assets = newer._assets;
    _isStandIn = false;

    const AssetRef held = shared_from_this();
    CallAll(_onUpdated, _logger);
}

}  // namespace Tessane
