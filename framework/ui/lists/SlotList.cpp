/*
 * Rebuilds a list in place. For each index RebuildBelow takes a fitting old slot through Reuse or
 * makes one through Create, and either way it lands at position `placed` of `_slots`. What remains
 * behind the placed slots is destroyed from the back, and then the inserts are put in their places
 * again.
 */
#include "framework/ui/lists/SlotList.h"

#include "engine/input/Input.h"
#include "framework/ui/templates/ResourceManager.h"

#include <algorithm>
#include <utility>

namespace Tessane {

// `_slots` is whole at every call that leaves the list: first the slots placed so far, then those still to be had.
void SlotList::RebuildBelow(const Ref<SceneObject>& parent, int count, const SlotSetup& setup,
                            const TemplateAt& templateAt) {
    if (!parent || !Object().Parent()) return;  // the blank behind a missing list has nothing to complain of
    const unsigned thisRebuild = ++_rebuildsBegun;
    // Asked again after calls that may run foreign code. A rebuild begun inside this one raises
    // the count, which stops this one.
    const auto goesOn = [&] { return _rebuildsBegun == thisRebuild && !IsDestroyed(); };
    // Slots whose object was destroyed elsewhere go first, so that the count covers living ones.
    std::erase_if(_slots, [](const Slot& slot) { return !slot.Object; });

    // Taken and cleared at once: the expectation holds for a single rebuild.
    const int newInFront = std::exchange(_newInFront, 0);
    // Falls behind `index` when an item gets no slot: if item 1 has no template, item 2 takes
    // place 1.
    int placed = 0;
    for (int index = 0; index < count && goesOn(); ++index) {
        const std::optional<Template> source = templateAt(index);
        if (!source || !goesOn()) continue;
        // With 2 expected in front of old slots A and B, items 0 and 1 get new slots, and items 2
        // and 3 find A and B again.
        Ref<SceneObject> object = index < newInFront ? nullptr : Reuse(placed, *source);
        if (!object) object = Create(placed, *source, *parent, setup);
        if (!object) continue;
        ++placed;
        // `placed` already points behind the new slot, at the first old one. Taking over its
        // sibling index puts the new slot before it in the tree as well.
        if (index < newInFront && SlotAt(placed)) object->SetSiblingIndex(SlotAt(placed)->SiblingIndex());
        if (const Ref<Component> slot = setup.Find(*object)) {
            setup.Apply(*slot, index);
            object->SetActive(true);
        }
    }
    if (SlotCount() > placed) Input::Current().NoteChangeOf(*parent);  // other items have moved up
    while (SlotCount() > placed && goesOn()) {
        const Ref<SceneObject> surplus = _slots.back().Object;
        // Removed before it is destroyed, so a rebuild begun by the destruction does not meet it.
        _slots.pop_back();
        ResourceManager::Destroy(surplus);
    }
    if (goesOn()) PlaceInserts();
}

void SlotList::PlaceAfter(const Ref<SceneObject>& object, int slots) {
    // An object placed a second time replaces its former entry.
    std::erase_if(_inserts, [&](const Insert& insert) { return !insert.Object || insert.Object == object; });
    _inserts.push_back({object, slots});
    PlaceInserts();
}

void SlotList::PlaceInserts() const {
    for (const auto& [object, slotsBefore] : _inserts) {
        // With 5 slots, 3 picks the third slot and 9 the last. 0 picks the first, and the object
        // then goes before it. An empty list gives no neighbour and leaves the object where it is.
        const Ref<SceneObject> neighbour = SlotAt(std::max(std::min(slotsBefore, SlotCount()) - 1, 0));
        if (!object || !neighbour) continue;
        object->MoveToFront();  // out of the way, so that the neighbour's index stays as it is read
        object->SetSiblingIndex(neighbour->SiblingIndex() + (slotsBefore > 0 ? 1 : 0));
    }
}

Ref<SceneObject> SlotList::Reuse(int place, const Template& source) {
    const auto first = _slots.begin() + place;
    const auto found =
        std::find_if(first, _slots.end(), [&](const Slot& slot) { return slot.Object && slot.Source == source; });
    if (found == _slots.end()) return {};
    // From A B C, taking C makes C A B. The slots passed over keep their order and stay available
    // to later indices.
    std::rotate(first, found, found + 1);
    return first->Object;
}

Ref<SceneObject> SlotList::Create(int place, const Template& source, SceneObject& parent, const SlotSetup& setup) {
    const Ref<SceneObject> copy = ResourceManager::Instantiate(source, parent);
    if (!copy) {
        Services::Log().Error("cannot instantiate slot of type " + FullNameOf(setup.Class), {}, this);
        return {};
    }
    // Tested before the copy enters `_slots`, so one without the class never counts as a slot.
    if (!setup.Find(*copy)) {
        Services::Log().Warning(
            "created slot is not of type " + FullNameOf(setup.Class) + ", it's: " + ShortNameOf(typeid(SceneObject)),
            {}, this);
        copy->Destroy();
        return {};
    }
    _slots.insert(_slots.begin() + std::min(place, SlotCount()), {copy, source});
    return copy;
}

Ref<SceneObject> SlotList::SlotAt(int index) const {
    return index >= 0 && index < SlotCount() ? _slots[index].Object : nullptr;
}

}  // namespace Tessane
