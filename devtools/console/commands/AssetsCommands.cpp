/*
 * Offers commands that download assets ahead by id or name, and one that loads a file and shows
 * its content in the scene. Without an AssetsLoader they do nothing. For the last, ArmorSample
 * starts the load and builds what is seen once the file has completed.
 */
#include "client/shell/GameServices.h"
#include "devtools/console/CommandSet.h"
#include "devtools/scene/Exhibit.h"
#include "engine/effects/SpriteSource.h"
#include "framework/assets/AssetsLoader.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

ServiceHandle<AssetsLoader> Assets() { return GameServices::TryGetService<AssetsLoader>(); }

// Shows what an item's file holds: a template as it is, a drawing as a whole.
class ArmorSample : public Component {
public:
    // The loader must exist, which ShowArmor checks first. The reference is kept in _file because
    // ShowCopy reads it after the load.
    void Load(std::uint64_t fileId) {
        _file = Assets()->LoadAssetAsync(fileId);
        _file->OnCompleted(Late(&ArmorSample::ShowCopy));
    }

private:
    void ShowCopy() {
        const auto library = _file->GetAsset<SpriteLibrary>();
        if (library) {
            Object().AddChild("Drawing").Add<SpriteSource>().SetLibrary(0, library);
            const AssetBundle& bundle = *_file->Resource().Bundle;
            // The whole drawing is found by name: a bundle "knight" needs an asset "knight.Whole".
            // Without one, only the SpriteSource is added.
            if (const BundleAsset* whole = bundle.Find(bundle.Name + ".Whole")) Exhibit::Show(Object(), whole->Sprite);
        } else if (const auto copy = Instantiate(_file->GetAsset<Template>(), Object())) {
            copy->SetActive(true);
        }
        // Looked up after both branches, so for a template it tells whether the copy brought a
        // SpriteSource along.
        const bool hasSource = static_cast<bool>(Object().GetBelow<SpriteSource>());
        Services::Log().Warning(
            fmt::format("spriteLibrary: {}\nasset: {}", TrueOrFalse(hasSource), TrueOrFalse(!!library)));
    }

    AssetRef _file;
};

void GetById(std::uint64_t id) {
    if (Assets()) Assets()->PreDownload(id);
}

void GetByName(const std::string& name) {
    if (Assets()) Assets()->PreDownload(name);
}

void ShowArmor(std::uint64_t id) {
    if (Assets()) Exhibit::Make("heeeere").Add<ArmorSample>().Load(id);
}

CommandSet AssetsCommands() {
    return {"assets.",
            {{"get-by-id", &GetById, {"id"}}, {"get-by-name", &GetByName, {"name"}}, {"armor", &ShowArmor, {"id"}}}};
}

const RegisteredCommands registered{&AssetsCommands};

}  // namespace
}  // namespace Velmora
