/*
 * Takes one worn item from its id to a checked file. Load fills _coming, and PutOn moves that to
 * _item, records the choice in _worn and checks the result.
 */
#include "client/hero/figure/LoadedHeroElement.h"

#include "client/hero/figure/Cosmetics.h"
#include "engine/effects/SpriteLibrary.h"

#include <fmt/format.h>

namespace Velmora {

// An unlisted id 7 gives {0, true}; once the catalogue has it, {7, false}. Wears then turns false,
// so the item can be loaded again.
LoadedHeroElement::Choice LoadedHeroElement::ChoiceOf(std::uint64_t id) {
    return Cosmetics::FindItem(id) ? Choice{id, false} : Choice{0, id != 0};
}

void LoadedHeroElement::Load(std::uint64_t id, PlayerGender gender) {
    Loaded next{.Id = id, .Entry = Cosmetics::FindItem(id)};
    // A skin colour has colours but no file. An item of the wrong type gets none either, and Check
    // reports it.
    if (next.Entry && next.Entry->Type.Value == Type && Type != SkinType::SkinColor)
        next.FileId = next.Entry->GetAsset(gender);
    if (next.FileId != 0) next.File = Cosmetics::Load(next.FileId);
    _coming = std::move(next);
}

void LoadedHeroElement::PutOn(std::int64_t playerId) {
    _item = std::exchange(_coming, {});
    // Taken from the entry found by Load, as the catalogue may have changed since.
    _worn = _item.Entry ? Choice{_item.Id, false} : Choice{0, _item.Id != 0};
    _isSuccessful = Check(playerId);
    if (!_isSuccessful) _item.File = nullptr;  // a failed file is not asked for again while anybody holds it
}

bool LoadedHeroElement::Check(std::int64_t playerId) const {
    if (_item.Entry && _item.Entry->Type.Value != Type) {
        Cosmetics::Log("wrong item type", playerId,
                       fmt::format("expected: {} current: {}", NameOf(Type), NameOf(_item.Entry->Type.Value)));
        return false;
    }
    const AssetRef& file = _item.File;
    // Having no file is fine for a known item and for id 0, but not for an unknown id.
    if (!file && (_item.Entry || _item.Id == 0)) return true;
    if (file && (IsObject() ? file->HasAsset<Template>() : file->HasAsset<SpriteLibrary>())) return true;

    if (!file || file->Info().IsEmpty())
        Cosmetics::Log(fmt::format("cannot load skin asset id: ({})", _item.FileId), playerId,
                       fmt::format("({}): item {}", NameOf(Type), _item.Id));
    else
        Cosmetics::Log(IsObject() ? "cannot load game object cosmetic" : "cannot load sprite library cosmetic",
                       playerId, fmt::format("({}): {}", NameOf(Type), file->Info().ToString()));
    return false;
}

}  // namespace Velmora
