// What the load of one file has produced. Main thread only.
#pragma once
#include "engine/base/Namespaces.h"
#include "engine/content/AssetBundle.h"

namespace Tessane {

// A Sprite, a Template, or for any other T a shared_ptr<const T>. Empty when the asset is something else.
template <class T>
auto AssetAs(const BundleAsset& asset) {
    if constexpr (std::is_same_v<T, Sprite>)
        return asset.Sprite;
    else if constexpr (std::is_same_v<T, Template>)
        return asset.Template;
    else
        return asset.DataAs<T>();
}

struct LoadedAssets {
    LoadedAssets() = default;  // nothing: what a failure gives
    explicit LoadedAssets(Sprite picture) { Main.Sprite = std::move(picture); }
    LoadedAssets(BundleAsset main, std::shared_ptr<const AssetBundle> bundle)
        : Main(std::move(main)), Bundle(std::move(bundle)) {}

    explicit operator bool() const { return Main.Sprite || Main.Template || Main.Data; }

    BundleAsset Main;                           // what the file name stands for
    std::shared_ptr<const AssetBundle> Bundle;  // stays loaded while anybody holds this; none for a single picture
};

}  // namespace Tessane
