/*
 * Dresses one figure so that its elements match the wanted look. Setup stores the look,
 * ChangeIfRequired compares it with what is worn, and Dress loads the elements that differ and
 * puts them on. _change holds the choices on their way and is empty when none are. While the
 * figure is off a change is only noted, and OnEnable starts it.
 */
#include "client/hero/figure/HeroRendererInstance.h"

#include "client/hero/figure/Cosmetics.h"
#include "client/hero/figure/HeroLookChangedSounds.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<HeroRendererInstance> registered;

void HeroRendererInstance::Setup(const Bridge::PlayerSkin& skin, const Bridge::PlayerMount& mount,
                                 std::int64_t playerId) {
    if (std::exchange(PlayerId, playerId) != playerId)
        if (const auto sounds = Sounds()) sounds->Forget();
    _wanted = {skin, mount};
    // Each update of a player comes here again. If it restarted the load, a slow one would never end.
    if (_change != WantedChoices()) ChangeIfRequired();
}

void HeroRendererInstance::Clear() {
    _wanted.reset();
    ChangeIfRequired();
}

void HeroRendererInstance::OnEnable() {
    // HeroRenderer switches a new figure on before its first Setup, so there may be no look yet.
    if (!_wanted) return;
    TellSounds();  // the sounds have forgotten the look
    ChangeIfRequired();
}

void HeroRendererInstance::ChangeIfRequired() {
    // The running dressing stops in either case. If 5 is worn, 8 is loading and 5 is wanted again,
    // no change is required: the load of 8 is given up and rendering, which the change may have
    // switched off, comes back on.
    _dressing.Stop();
    _change = IsChangeRequired() ? std::optional(WantedChoices()) : std::nullopt;
    if (_change) {
        if (DisableRenderingOnSetup) _rendering->SetState(false);
        if (IsEnabled()) RunUntilDisabled(_dressing, Dress());
    } else {
        for (LoadedHeroElement& element : _elements) element.GiveUpLoad();
        _rendering->SetState(true);
    }
}

Routine HeroRendererInstance::Dress() {
    // Another look that comes within these frames restarts the routine before a file has been
    // asked for.
    co_await Frames(2);
    std::vector<LoadedHeroElement*> changed;
    for (LoadedHeroElement& element : _elements) {
        if (element.Wears(WantedId(element))) {
            element.GiveUpLoad();
        } else {
            element.Load(WantedId(element), Gender());
            changed.push_back(&element);
        }
    }
    // Waits for the slowest element, so that all the changed ones are put on in the same frame and
    // old and new pieces do not mix.
    co_await Until([this] { return std::ranges::all_of(_elements, &LoadedHeroElement::HasArrived); });

    for (LoadedHeroElement* element : changed) {
        element->PutOn(PlayerId);
        Show(*element);
        const Callback<> showAgain = Late(_sharperFiles[element->Type], [this, element] { Show(*element); });
        if (element->File()) element->File()->OnUpdated(showAgain);
    }
    // Comes after the PutOn calls, because TellSounds stays silent while an element still differs
    // from the wanted look.
    TellSounds();
    _change.reset();
    _rendering->SetState(true);
}

// Needs _wanted, which IsChangeRequired therefore tests first. A mount that has ended counts as 0,
// so the same look can require a change later on. The extra skin has no id of its own in the look
// but follows from the armor.
std::uint64_t HeroRendererInstance::WantedId(const LoadedHeroElement& element) const {
    if (element.Type == SkinType::Mount)
        return _wanted->Mount.IsActive(GameServices::GetCurrentTimestamp()) ? _wanted->Mount.Id.Value : 0;
    if (element.Type != SkinType::ExtraSkin) return _wanted->Skin.GetSkinId(element.Type);
    const auto armor = Cosmetics::FindItem(_wanted->Skin.ArmorId);
    return armor ? armor->AdditionalSkin.Value : 0;
}

HeroRendererInstance::Choices HeroRendererInstance::WantedChoices() const {
    Choices choices;
    // Keeps the order of _elements, so that two lists can be compared entry by entry.
    for (const LoadedHeroElement& element : _elements)
        choices.push_back(LoadedHeroElement::ChoiceOf(WantedId(element)));
    return choices;
}

bool HeroRendererInstance::IsChangeRequired() const {
    return _wanted && !std::ranges::all_of(_elements, [this](const auto& one) { return one.Wears(WantedId(one)); });
}

Ref<HeroLookChangedSounds> HeroRendererInstance::Sounds() const { return Object().Get<HeroLookChangedSounds>(); }

// Does nothing while a change is to come: what is worn then is no look to compare the next one with.
void HeroRendererInstance::TellSounds() {
    const Ref<HeroLookChangedSounds> sounds = Sounds();
    if (!sounds || IsChangeRequired()) return;
    sounds->BeginChange();
    for (const LoadedHeroElement& element : _elements) {
        const Bridge::StaticSkin* item = element.Item();
        const std::uint64_t itemId = item ? item->Id.Value : 0, fileId = item ? item->GetAsset(Gender()) : 0;
        // Weapon and skin color are compared by item, the others by file. If items 4 and 9 share
        // file 70, going from one to the other plays the item sound for a weapon but not for hair.
        const bool goesByItem = element.Type == SkinType::Weapon || element.Type == SkinType::SkinColor;
        sounds->Hear(element.Type, goesByItem ? itemId : fileId, item ? item->Color1.Value : "");
    }
}

bool HeroRendererInstance::ElementsLoadedSuccessfully() const {
    return !IsLoading() && std::ranges::all_of(_elements, &LoadedHeroElement::IsSuccessfullyLoaded);
}

bool HeroRendererInstance::UsesStandIns() const {
    return std::ranges::any_of(_elements, [](const auto& one) { return one.File() && one.File()->IsStandIn(); });
}

}  // namespace Velmora
