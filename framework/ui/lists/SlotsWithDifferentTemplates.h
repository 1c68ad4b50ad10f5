#pragma once
#include "framework/ui/lists/SlotList.h"

namespace Tessane {

// A list with a template for each index. A slot is reused for the template that it was made from, wherever that now
// stands. The slots are the first children of their parent, in the order of the list.
//
//     _slots->RebuildSlots(count, [&](AwardSlot& slot, int index) { slot.Setup(awards[index]); },
//                          [&](int index) { return awards[index].IsGift ? _giftSlot : _messageSlot; });
class SlotsWithDifferentTemplates : public SlotList {
public:
    using TemplateProvider = std::function<Template(int index)>;  // an empty template is a Warning and no slot

    template <class Setup>
    void RebuildSlots(int count, Setup setupSlot, const TemplateProvider& templateProvider) {
        Rebuild(count, SetupOf(setupSlot), templateProvider);
    }
    // Destroys every slot.
    void RebuildSlots(int /*count*/, std::nullptr_t, const TemplateProvider& = {}) { Rebuild(0, {}, {}); }

private:
    void Rebuild(int count, const SlotSetup& setup, const TemplateProvider& templateProvider);

    Ref<SceneObject> _parent = Field("_parent", SameObject);
};

}  // namespace Tessane
