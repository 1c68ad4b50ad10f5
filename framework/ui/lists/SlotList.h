#pragma once
#include "engine/base/Namespaces.h"
#include "engine/content/Template.h"

#include <typeindex>

namespace Tessane {

// What all lists share. A list owns copies of templates, its slots, and rebuilds them from a count and a set-up: it
// reuses what it has, makes what is missing and destroys the rest. The class of the slots is the one that the set-up
// takes; a copy without it is a Warning and no slot.
//
// A slot is set up before it is switched on, so a new one has not woken yet. A set-up may destroy the list, or rebuild
// it: then the newer rebuild holds, and the older one goes no further.
class SlotList : public Component {
public:
    template <class Action>  // action(GiftSlot& slot), in the order of the list
    void ExecuteOnEach(Action action) const {
        for (const Slot& slot : std::vector(_slots))  // a copy: the action may rebuild the list
            if (const auto found = slot.Object->template Get<ParameterOf<Action>>()) action(*found);
    }
    void ExecuteOnEach(std::nullptr_t) const {}

    // Puts another child of the slots' parent behind that many slots, or behind all if there are fewer: now, and after
    // each rebuild.
    void PlaceAfter(const Ref<SceneObject>& object, int slots);

    // For items that have come before all others: the next rebuild makes that many new slots in front, and the old ones
    // keep their items.
    void ExpectNewInFront(int count) { _newInFront = count; }

protected:
    // A set-up for slots of any class.
    struct SlotSetup {
        std::type_index Class = typeid(Component);
        Ref<Component> (*Find)(const SceneObject&) = nullptr;
        std::function<void(Component&, int index)> Apply{};
    };
    template <class Setup>
    static SlotSetup SetupOf(Setup& setupSlot) {
        using TBehaviour = ParameterOf<Setup>;
        return {typeid(TBehaviour),
                [](const SceneObject& object) -> Ref<Component> { return object.Get<TBehaviour>(); },
                [&setupSlot](Component& slot, int index) { setupSlot(static_cast<TBehaviour&>(slot), index); }};
    }

    // Each index gets the first slot left that was made from its template; one without a template is skipped.
    using TemplateAt = std::function<std::optional<Template>(int index)>;
    void RebuildBelow(const Ref<SceneObject>& parent, int count, const SlotSetup& setup, const TemplateAt& templateAt);

    int SlotCount() const { return static_cast<int>(_slots.size()); }
    Ref<SceneObject> SlotAt(int index) const;  // missing outside the list

private:
    struct Slot {
        Ref<SceneObject> Object;
        Template Source;
    };
    struct Insert {
        Ref<SceneObject> Object;
        int SlotsBefore;
    };
    Ref<SceneObject> Reuse(int place, const Template& source);
    Ref<SceneObject> Create(int place, const Template& source, SceneObject& parent, const SlotSetup& setup);
    void PlaceInserts() const;

    std::vector<Slot> _slots;
    std::vector<Insert> _inserts;
    int _newInFront = 0;
    unsigned _rebuildsBegun = 0;
};

}  // namespace Tessane
