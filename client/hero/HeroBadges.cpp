// The marks that lead to a new item: on the way to the hero, on the way to the editor, and on a gender in there. Only
// templates name these classes.
#include "client/shell/widgets/Badge.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/rules/PlayerInventory.h"

namespace Velmora {
namespace {

PlayerInventory& Inventory() { return GameServices::Game()->PlayerInventory(); }

bool IsSomethingNewSince(std::int64_t timestamp) {
    return timestamp < GameServices::LocalData()->NewSkinTs.Get() && Inventory().IsSomethingNew();
}

template <class... Events>
using ItemsBadge = Badge<SeenSkinsEventData, Bridge::SkinsInventory, Events...>;

// A trophy that waits to be claimed keeps it on.
class HeroPanelBadge : public ItemsBadge<HeroPanelSeenEventData, Bridge::Gifts> {
    bool IsOn() const override {
        using enum Bridge::Gift::Group;
        const Bridge::Gifts& gifts = GameServices::Data()->Gifts;
        return gifts.GetFirstHiddenGift(PTrophy) || gifts.GetFirstHiddenGift(GTrophy) ||
               IsSomethingNewSince(GameServices::LocalData()->HeroPanelSeenTs.Get());
    }
};

class HeroEditPanelBadge : public ItemsBadge<HeroEditPanelSeenEventData> {
    bool IsOn() const override { return IsSomethingNewSince(GameServices::LocalData()->HeroEditPanelSeenTs.Get()); }
};

class HeroItemsBadge : public ItemsBadge<HeroEditPanelSeenEventData> {
    bool IsOn() const override { return Inventory().IsSomethingNew(_gender); }

    PlayerGender _gender = Field("_gender");
};

const Registered<HeroPanelBadge> heroPanelBadge;
const Registered<HeroEditPanelBadge> heroEditPanelBadge;
const Registered<HeroItemsBadge> heroItemsBadge;

}  // namespace
}  // namespace Velmora
