/*
 * Loads a picture and shows it in the image or sprite renderer. The old picture is hidden while
 * the new one is on its way, and OnArrived then tells whoever asked last.
 */
#include "client/hero/figure/SkarrowBackground.h"

#include "client/hero/figure/Cosmetics.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<SkarrowBackground> registered;

void SkarrowBackground::Load(std::uint64_t assetId, Callback<> onLoaded) {
    _onLoaded = std::move(onLoaded);
    const AssetRef file = Cosmetics::Load(assetId);
    // The same file is not loaded twice. If it is still coming, the arrival already arranged calls
    // the new callback.
    if (std::exchange(_file, file) == file) {
        if (!IsLoading()) std::exchange(_onLoaded, {})();
        return;
    }
    Show(nullptr);
    const Callback<> arrived = Late(_arrival, &SkarrowBackground::OnArrived);
    file->OnUpdated(arrived);
    file->OnCompleted(arrived);  // last: a loaded file answers at once
}

void SkarrowBackground::OnArrived() {
    const Sprite picture = _file->GetAsset<Sprite>();
    if (!picture) {
        _arrival.Stop();
        _file = nullptr;  // so that the next load tries again
    }
    Show(picture);
    // Emptied before the call, so an update of the file does not tell again, and the callback may
    // start another load.
    std::exchange(_onLoaded, {})();
}

void SkarrowBackground::Show(const Sprite& picture) {
    if (_backgroundImage) {
        _backgroundImage->SetSprite(picture);
        _backgroundImage->Object().SetActive(picture != nullptr);
    } else {
        _backgroundSprite->SetSprite(picture);
        _backgroundSprite->Object().SetActive(picture != nullptr);
    }
}

}  // namespace Velmora
