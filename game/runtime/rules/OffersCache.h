#pragma once
#include "engine/scene/Owner.h"
#include "game/runtime/rules/Offer.h"
#include "game/runtime/rules/SeenList.h"

namespace Velmora {

namespace Bridge {
class Root;
}

// The offers of one kind that are on sale now, in the order of their arrival, and which of them the player has seen.
// Each question builds it if need be. It clears itself when its source changes and when its first offer ends, and
// raises UpdateOffersEventData then; a cleared root empties it without an event.
//
// T is Logic::Offer, made from the root's Offers, or ShopProduct, made from its StaticShops.
template <class T>
class OffersCache : public Owner {
public:
    using Item = std::shared_ptr<const T>;
    using Items = std::vector<Item>;

    virtual Items Get() { return Cache(); }
    Item GetOffer(std::int64_t id);  // or null

    bool IsSomethingNew();
    void MarkAsSeenAll();  // does nothing until the server has sent the source

    void ClearCache();

protected:
    using Ids = std::vector<std::int64_t>;
    OffersCache(const Bridge::Root& data, LocalDataSetting<Ids>& seenOffers);

    virtual Items Build(std::int64_t now) = 0;
    virtual bool IsBasicOffer(const T&) const { return false; }  // a basic offer is never new

    bool PreloadCache();  // false, and nothing is cached, while there is nothing to build from
    const Items& Cache();
    void UpdateSeenOffers();  // once after each clear: forgets the seen offers that are gone
    std::int64_t Now() const;

    const Bridge::Root& _data;
    SeenList<std::int64_t> _seenOffers;

private:
    void Drop();
    void ScheduleClearCache(std::int64_t now);
    Ids CachedIds() const;

    Items _cache;
    bool _isBuilt = false;
    bool _updateSeenOffers = false;
    Latest _scheduledClear;
};

extern template class OffersCache<Logic::Offer>;
extern template class OffersCache<ShopProduct>;

}  // namespace Velmora
