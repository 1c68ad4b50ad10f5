#pragma once
#include "framework/assets/AssetHandle.h"
#include "game/model/catalogue/StaticSkins.h"

namespace Velmora {

// One of the eight things that a rigged figure wears: which item it is, its file, and whether that was to be had.
class LoadedHeroElement {
public:
    explicit LoadedHeroElement(SkinType type) : Type(type) {}

    // An id that the catalogue did not know yet differs from the same id once it is known.
    struct Choice {
        std::uint64_t Id = 0;  // of the entry in the catalogue
        bool IsUnknown = false;
        bool operator==(const Choice&) const = default;
    };
    static Choice ChoiceOf(std::uint64_t id);
    bool Wears(std::uint64_t id) const { return _worn == ChoiceOf(id); }

    // A change calls these three in turn. What is worn stays until PutOn. Another Load gives up the former one.
    void Load(std::uint64_t id, PlayerGender gender);
    bool HasArrived() const { return !_coming.File || _coming.File->IsCompleted(); }
    void PutOn(std::int64_t playerId);  // logs what is wrong with the item
    void GiveUpLoad() { _coming = {}; }

    bool IsSuccessfullyLoaded() const { return _isSuccessful; }
    const Bridge::StaticSkin* Item() const { return _isSuccessful ? _item.Entry.get() : nullptr; }  // null: the default
    const AssetRef& File() const { return _item.File; }                                             // likewise

    const SkinType Type;

private:
    struct Loaded {
        std::uint64_t Id = 0, FileId = 0;
        std::shared_ptr<const Bridge::StaticSkin> Entry{};
        AssetRef File{};
    };
    bool IsObject() const { return Type == SkinType::Weapon || Type == SkinType::ExtraSkin || Type == SkinType::Mount; }
    bool Check(std::int64_t playerId) const;

    std::optional<Choice> _worn;  // none: not even the default
    Loaded _item, _coming;
    bool _isSuccessful = true;
};

}  // namespace Velmora
