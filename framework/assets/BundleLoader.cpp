/*
 * Loads a template by file id and shows a copy of it below the component's object. Load records
 * the id and subscribes Place to the handle; Place swaps the old copy for a new one, checks for
 * the behaviour and runs the set-up. LetGo drops the handle and the awaited answer, after a clear
 * as well as after a failure.
 */
#include "framework/assets/BundleLoader.h"

#include "engine/base/Names.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/assets/ShaderRefresh.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/templates/ResourceManager.h"

namespace Tessane {

void BundleLoaderBase::Clear() {
    // Comes first, so that a late answer can't bring back a copy once this one is destroyed.
    LetGo();
    ResourceManager::Destroy(std::exchange(_copy, {}));
    _loadingSwitch->SetState(false);
    _loadedFileId = 0;
}

void BundleLoaderBase::Load(std::uint64_t fileId, AssetRef handle) {
    // The id alone isn't enough: after a failure it stays set while the copy is null, and the same
    // file must then load again.
    if (fileId == _loadedFileId && _copy) {
        SetupBehaviour();
        OnBundleLoaded();
        return;
    }

    _loadedFileId = fileId;
    _loadingSwitch->SetState(true);
    ResourceManager::Destroy(std::exchange(_copy, {}));
    if (fileId == 0) {
        LetGo();
        Services::Log().Warning(ShortNameOf(typeid(*this)) + " will not load bundle with id: 0");
        return;
    }

    if (!handle) handle = Services::Core()->GetService<AssetsLoader>()->LoadAssetAsync(fileId);
    // Set before subscribing, because Place reads it and may run at once.
    _asset = handle;
    const Callback<> arrived = Late(_arrival, &BundleLoaderBase::Place);
    handle->OnUpdated(arrived);
    handle->OnCompleted(arrived);  // last: a loaded asset answers at once
}

void BundleLoaderBase::Place() {
    const Template source = _asset->GetAsset<Template>();
    if (!source) {
        const AssetInfo& info = _asset->Info();
        Services::Log().Warning("Could not parse asset sent to BundleLoader, FileID: " + std::to_string(info.ID) +
                                ", FileName: " + info.FileName);
        LetGo();  // so that the next request tries again
        return;
    }

    ResourceManager::Destroy(std::exchange(_copy, {}));
    // A local reference is held beside the member, since the set-up below may clear the loader and
    // empty _copy.
    const Ref<SceneObject> copy = _copy = ResourceManager::Instantiate(source, Object());
    ShaderRefresh::RefreshShaders(*copy);
    _loadingSwitch->SetState(false);
    if (!HasBehaviour()) {
        Services::Log().Warning("Could not initialize downloaded bundle, desired behaviour was not found " +
                                ShortNameOf(BehaviourType()));
        ResourceManager::Destroy(std::exchange(_copy, {}));
        LetGo();
        return;
    }

    // Comes before the set-up, which may clear the loader and with it _asset.
    Services::Core()->GetService<AssetsLoader>()->Keep(_asset);  // ready for the next time
    SetupBehaviour();
    copy->SetActive(true);
    OnBundleLoaded();
}

void BundleLoaderBase::LetGo() {
    _arrival.Stop();
    _asset.reset();
}

}  // namespace Tessane
