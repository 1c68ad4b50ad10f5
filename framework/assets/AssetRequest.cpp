#include "framework/assets/AssetRequest.h"

namespace Tessane {

AssetRequest::AssetRequest(LoggerWrapper logger, const AssetRef& handle, bool isCachedLocally)
    : IsCachedLocally(isCachedLocally), _logger(std::move(logger)), _handle(handle), _info(handle->Info()) {}

void AssetRequest::ChangeAssetToLoad(const AssetInfo& info) {
    if (const AssetRef handle = Handle()) handle->ChangeAssetToLoad(info);
    if (info.ID == _info.ID) _info = info;
}

void AssetRequest::Complete(LoadedAssets assets) {
    std::exchange(OnCompleted, {})(assets);
    if (const AssetRef handle = Handle())
        handle->SetResource(std::move(assets), Source);
    else
        _logger.Info("asset already released, releasing resource: " + _info.ToString());
}

void AssetRequest::TakeNextCopy(const std::shared_ptr<AssetRequest>& request) {
    const auto next = std::exchange(request->NextCopy, {});
    if (next && !request->IsReleased())
        next(request);
    else
        request->Fail();
}

std::string AssetRequest::ToString() const {
    return "AssetRequest\nAssetInfo:" + _info.ToString() + "\nIsCachedLocally:" + (IsCachedLocally ? "True" : "False") +
           "\nPriority:" + std::to_string(Priority);
}

}  // namespace Tessane
