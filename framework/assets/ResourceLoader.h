// For a place on a screen whose file may be a template or a picture: loads the file, and hands it to the bundle loader
// or the image loader. Only the file asked for last counts, and until it has come the place is empty.
// Any of the three parts may be missing.
#pragma once
#include "framework/assets/BundleLoader.h"

namespace Tessane {

class AssetImageLoaderTessane;

// Loads, cancels and routes, whatever the item's type.
class ResourceLoaderBase : public Owner {
public:
    void Clear();  // empties both loaders, and ends a load

protected:
    ResourceLoaderBase(Ref<BundleLoaderBase> bundleLoader, Ref<AssetImageLoaderTessane> imageLoader,
                       Ref<MultiSwitch> loadingSwitch);
    void Load(std::uint64_t fileId, Callback<Sprite> onSpriteLoaded);

private:
    virtual bool LoadBundle(BundleLoaderBase& loader, const AssetRef& handle) = 0;  // false without data

    void Route();
    void ShowSprite();
    void ShowBundle();

    const Ref<BundleLoaderBase> _bundleLoader;
    const Ref<AssetImageLoaderTessane> _imageLoader;
    const Ref<MultiSwitch> _loadingSwitch;

    std::uint64_t _fileId = 0;
    Callback<Sprite> _onSpriteLoaded;
    AssetRef _asset;
    Latest _arrival;
};

template <class TData, class TBehaviour>
class ResourceLoader : public ResourceLoaderBase {
public:
    ResourceLoader(Ref<BundleLoader<TData, TBehaviour>> bundleLoader, Ref<AssetImageLoaderTessane> imageLoader,
                   Ref<MultiSwitch> loadingSwitch)
        : ResourceLoaderBase(std::move(bundleLoader), std::move(imageLoader), std::move(loadingSwitch)) {}

    // `onBundleLoaded` gets the copy just before it is set up from `data`.
    void LoadResourceAsync(std::uint64_t fileId, Callback<TBehaviour&> onBundleLoaded, std::optional<TData> data,
                           Callback<Sprite> onSpriteLoaded = {}) {
        _onBundleLoaded = std::move(onBundleLoaded);
        _data = std::move(data);
        Load(fileId, std::move(onSpriteLoaded));
    }
    void LoadResourceAsync(std::uint64_t fileId, Callback<Sprite> onSpriteLoaded = {}) {
        LoadResourceAsync(fileId, {}, std::nullopt, std::move(onSpriteLoaded));
    }

private:
    bool LoadBundle(BundleLoaderBase& loader, const AssetRef& handle) final {
        if (!_data) return false;
        static_cast<BundleLoader<TData, TBehaviour>&>(loader).LoadBundleAsync(*_data, _onBundleLoaded, handle);
        return true;
    }

    std::optional<TData> _data;
    Callback<TBehaviour&> _onBundleLoaded;
};

}  // namespace Tessane
