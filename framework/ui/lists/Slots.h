#pragma once
#include "framework/ui/lists/SlotList.h"

namespace Tessane {

// A list of copies of one template. A screen rebuilds it whenever its data has changed:
//
//     _slots->RebuildSlots(gifts, &GiftSlot::Setup);
//     _slots->RebuildSlots(count, [&](GiftSlot& slot, int index) { slot.Setup(gifts[index], isNew); });
//
// Slots keep their places among the parent's children; new ones come last.
class Slots : public SlotList {
public:
    Slots() : Slots(Field("_parent", SameObject).As<Ref<SceneObject>>()) {}

    template <class Setup>
    void RebuildSlots(int count, Setup setupSlot) {
        Rebuild(count, SetupOf(setupSlot));
    }
    template <class Items, class TBehaviour, class Item>  // one slot for each item
    void RebuildSlots(const Items& items, void (TBehaviour::*setup)(Item)) {
        RebuildSlots(static_cast<int>(std::size(items)),
                     [&](TBehaviour& slot, int index) { (slot.*setup)(items[index]); });
    }
    void RebuildSlots(int /*count*/, std::nullptr_t) { Rebuild(0, {}); }  // destroys every slot

protected:
    explicit Slots(Ref<SceneObject> parent) : _parent(std::move(parent)) {}
    virtual Ref<SceneObject> Parent() const { return _parent; }
    virtual void Rebuild(int count, const SlotSetup& setup);

private:
    Ref<SceneObject> _parent;
    Template _slotTemplate = Field("_slotTemplate");
};

}  // namespace Tessane
