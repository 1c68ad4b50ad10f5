// How every screen shows a reward: `"use": "Widgets/ItemSlot"` in the template, and `_slot->Setup(reward.get())`.
#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

class ItemConfig;

// An add-on of a slot or of one view: a mark such as "taken". See ItemViews.cpp for the kinds.
class ItemExtension : public Component {
public:
    virtual void Setup(const ItemConfig* config) = 0;  // may be null
};

// The view of one kind of reward. See ItemViews.h for the kinds.
class ItemBase : public Component {
public:
    virtual void Setup(const ItemConfig* config) = 0;
    virtual bool IsValid(const ItemConfig* config) const = 0;  // whether it shows that kind; false for null

protected:
    void SetupExtensions(const ItemConfig* config);

private:
    std::vector<Ref<ItemExtension>> _itemExtensions = Field("_itemExtensions");
};

// Holds a view for each kind of reward, and shows all those that accept the one it is given.
class ItemSlot : public Component {
public:
    void Setup(const ItemConfig* config);  // null hides every view. The config is not kept

    template <class T>  // the first of the slot's own add-ons that is a T
    Ref<T> GetExtension() const {
        for (const auto& extension : _itemExtensions)
            if (auto* found = dynamic_cast<T*>(extension.Get())) return found;
        return {};
    }

private:
    std::vector<Ref<ItemBase>> _items = Field("_items");
    std::vector<Ref<ItemExtension>> _itemExtensions = Field("_itemExtensions");
};

// Lets a screen reach the animator of a slot, through ItemSlot::GetExtension.
class ItemAnimatorExtension : public ItemExtension {
public:
    void Setup(const ItemConfig*) override {}

    Ref<Engine::Animator> Animator = Field("_animator");
};

}  // namespace Velmora
