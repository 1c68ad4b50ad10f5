/*
 * Hands one reward down to the views and add-ons of a slot: each view is asked whether it accepts
 * the config, and the slot's own add-ons get it in any case, null included.
 */
#include "client/shell/rewards/ItemSlot.h"

#include "engine/content/Registered.h"

namespace Velmora {

namespace {

const Registered<ItemExtension> itemExtension;
const Registered<ItemBase> itemBase;
const Registered<ItemSlot> itemSlot;
const Registered<ItemAnimatorExtension> itemAnimatorExtension;

void SetupAll(const std::vector<Ref<ItemExtension>>& extensions, const ItemConfig* config) {
    for (const auto& extension : extensions)
        if (extension) extension->Setup(config);
}

}  // namespace

void ItemBase::SetupExtensions(const ItemConfig* config) { SetupAll(_itemExtensions, config); }

void ItemSlot::Setup(const ItemConfig* config) {
    for (const auto& item : _items) {
        if (!item) continue;
        const bool isShown = item->IsValid(config);
        // A view that refuses is hidden without Setup, so it keeps its earlier content.
        if (isShown) item->Setup(config);
        item->Object().SetActive(isShown);
    }
    SetupAll(_itemExtensions, config);
}

}  // namespace Velmora
