// A bundle is a zip archive with "bundle.json" and one file for each asset, "<name>.png" or "<name>.json":
//
//     { "assets": [ { "name": "Chest", "kind": "template" }, { "name": "lid", "kind": "sprite" },
//                   { "name": "Sizes", "kind": "ChestSizes" } ] }
//
// A sprite that is a piece of a drawing has a "place": [left, top, right, bottom] on its sheet.
// Any other kind than "template" and "sprite" is a struct of Field members, made known by one line in its .cpp file:
//
//     static const RegisteredAssetKind<ChestSizes> registered;
#pragma once
#include "engine/canvas/Sprite.h"
#include "engine/content/Template.h"

namespace Engine {

struct BundleAsset {
    template <class T>  // null when the asset is of another kind
    std::shared_ptr<const T> DataAs() const {
        return DataType == KeyOfType<T>() ? std::static_pointer_cast<const T>(Data) : nullptr;
    }

    std::string Name, Kind;
    // One of these three, by its kind. Template and Data are there once the bundle is open.
    Engine::Sprite Sprite;
    Engine::Template Template;
    std::shared_ptr<const void> Data;

    // For the engine itself.
    TypeKey DataType = nullptr;
    Engine::Template Parsed;  // of a template or of data
    Fields::SettingsReader ReadData = nullptr;
    std::string Text;  // until it is parsed
};

struct BundleContent {
    std::vector<BundleAsset> Assets;  // in the manifest's order; none after an error
    std::string Error;                // empty when all is well
};

// Unzips and decodes, which is the slow half of loading. Any thread; logs nothing.
BundleContent ReadBundle(std::string_view bytes);

// While a bundle is held, its assets are Resources named "<bundle>/<name>". So hold it as long as copies of its
// templates are made. Two bundles may have one name: of an asset that both have, the later one's counts.
class AssetBundle {
public:
    // Finishes templates and data; their faults are logged as for every template. Main thread only.
    static std::shared_ptr<const AssetBundle> Open(std::string name, BundleContent content);

    const BundleAsset* Find(std::string_view name) const;  // null when there is none

    std::string Name;
    std::vector<BundleAsset> Assets;  // in the manifest's order
};

void RegisterAssetKind(std::string name, TypeKey type, Fields::SettingsReader read);

template <class Data>
struct RegisteredAssetKind {
    RegisteredAssetKind() {
        RegisterAssetKind(ShortNameOf(typeid(Data)), KeyOfType<Data>(), &Fields::MakeShared<Data>);
    }
};

}  // namespace Engine
