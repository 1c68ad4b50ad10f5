/*
 * Loads a hero in two parts, the character by the skin colour's item and the background by the
 * armour's. Either may arrive first: both end in TellIfLoaded, which hands over the figure once
 * neither is loading. A newer Load takes the place of the one under way. The mount is set up
 * beside them and not waited for.
 */
#include "client/hero/figure/SkarrowDataLoader.h"

#include "client/hero/figure/Cosmetics.h"
#include "client/hero/figure/SkarrowBackground.h"
#include "client/hero/figure/SkarrowMount.h"
#include "client/hero/figure/SkarrowRendererInstance.h"
#include "engine/content/Registered.h"
#include "engine/content/Resources.h"
#include "game/model/catalogue/StaticSkins.h"
#include "game/runtime/SkinChangedEventData.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

const Registered<SkarrowDataLoader> registered;

// The file is the same for both genders.
std::uint64_t FileOf(std::uint64_t itemId) {
    const auto item = Cosmetics::FindItem(itemId);
    return item ? item->AssetMaleId.Value : 0;
}

}  // namespace

void SkarrowDataLoader::OnEnable() {
    Listen<SkinChangedEventData>([this](const SkinChangedEventData& changed) {
        // Whoever still waits for the figure goes on waiting.
        if (_playerId != 0 && changed.PlayerId == _playerId) Load(changed.Skin, _playerId, _context, _onLoaded);
    });
}

void SkarrowDataLoader::Load(const Look& skin, std::int64_t playerId, RenderContext context, OnLoaded onLoaded) {
    if (!_instance) return;
    _playerId = playerId;
    _context = context;
    // Without a look the figure is hidden and nobody is called.
    _onLoaded = skin ? std::move(onLoaded) : nullptr;
    // Set before the background is asked for, as that may answer at once. TellIfLoaded then still
    // sees the character loading and holds back.
    _character = skin ? Character::Loading : Character::None;
    _instance->Object().SetActive(skin.has_value());
    if (!skin) return _arrival.Stop();

    if (_background) _background->Load(FileOf(skin->ArmorId), Late(&SkarrowDataLoader::TellIfLoaded));
    const AssetRef file = _file = Cosmetics::Load(FileOf(skin->SkinColorId));
    // The id goes along because ShowCharacter must tell a missing item from a failed file.
    const Callback<> arrived = Late(_arrival, [this, itemId = skin->SkinColorId] { ShowCharacter(itemId); });
    file->OnUpdated(arrived);
    file->OnCompleted(arrived);  // last: a loaded file answers at once
}

void SkarrowDataLoader::Load(const Look& skin, std::int64_t playerId, RenderContext context,
                             const Bridge::PlayerMount& mount, OnLoaded onLoaded) {
    Load(skin, playerId, context, std::move(onLoaded));
    if (_mount) _mount->Setup(mount);
}

void SkarrowDataLoader::ShowCharacter(std::uint64_t itemId) {
    // Runs again when the file is updated, and then sets the figure up anew.
    auto data = _file->GetAsset<SkarrowRendererData>();
    _character = data ? Character::Shown : Character::Missing;
    if (!data) {
        // Id 0 chooses no item, so the default figure appears without a log entry.
        if (itemId != 0)
            Cosmetics::Log("cannot load game object cosmetic", _playerId,
                           fmt::format("({}): {}", NameOf(SkinType::SkinColor), _file->Info().ToString()));
        _arrival.Stop();
        _file = nullptr;  // so that the next load tries again
        // The default is shown, but _character stays Missing, so AllElementsLoadedSuccessfully
        // remains false.
        data = Resources::Current().LoadSettings<SkarrowRendererData>(_defaultSkin);
    }
    // If even the default is missing there is no figure to hand over, so the waiting callback is
    // dropped.
    if (data)
        _instance->Setup(data, _context);
    else
        _onLoaded = nullptr;
    TellIfLoaded();
}

void SkarrowDataLoader::TellIfLoaded() {
    // Emptied before the call, so that the callback can start a new Load with a callback of its
    // own.
    if (!IsLoading()) std::exchange(_onLoaded, {})(*_instance);
}

void SkarrowDataLoader::Clear() {
    // Keeps a file that comes late from dressing the cleared figure; the player id 0 below does
    // the same for skin changes.
    _arrival.Stop();
    _character = Character::None;
    _onLoaded = nullptr;
    _playerId = 0;
    _instance->Clear();
    if (_mount) _mount->Setup({});
}

bool SkarrowDataLoader::IsLoading() const {
    return _character == Character::Loading || (_background && _background->IsLoading());
}

bool SkarrowDataLoader::AllElementsLoadedSuccessfully() const {
    // A background without a file counts as failed, but a figure that has no background at all
    // does not.
    return !IsLoading() && _character == Character::Shown && (!_background || _background->File());
}

bool SkarrowDataLoader::UsesStandIns() const {
    const AssetRef background = _background ? _background->File() : nullptr;
    return (_file && _file->IsStandIn()) || (background && background->IsStandIn());
}

void SkarrowDataLoader::AfterLoading(Callback<> action) { Run(CallAfterLoading(std::move(action))); }

Routine SkarrowDataLoader::CallAfterLoading(Callback<> action) {
    // Waits for the loading state and not for _onLoaded, so the action also runs after a failure.
    // A Load started meanwhile prolongs the wait.
    co_await Until([this] { return !IsLoading(); });
    action();
}

}  // namespace Velmora
