/*
 * Holds a list of offers that is built when first needed and thrown away when it may be out of
 * date. Questions go through PreloadCache, which calls the derived class's Build and plans a clear
 * for the first end among the results. A clear drops the list, asks for the seen ids to be pruned
 * and raises an event, so that listeners can ask again. Seen ids are pruned or replaced only from
 * a built list, so a source that has not arrived cannot wipe them.
 */
#include "game/runtime/rules/OffersCache.h"

#include "framework/core/ServiceLocator.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/rules/ServerTime.h"

#include <algorithm>

namespace Velmora {

namespace {

template <class T>
const auto& SourceOf(const Bridge::Root& data) {
    if constexpr (std::same_as<T, ShopProduct>)
        return data.StaticShops;
    else
        return data.Offers;
}

std::int64_t EndOf(const Logic::Offer& offer) { return offer.EndTimestamp(); }
std::int64_t EndOf(const ShopProduct& product) { return product.EndTimestamp; }

}  // namespace

template <class T>
OffersCache<T>::OffersCache(const Bridge::Root& data, LocalDataSetting<Ids>& seenOffers)
    : _data(data), _seenOffers(seenOffers) {
    const auto& source = SourceOf<T>(data);
    Listen<std::remove_cvref_t<decltype(source)>>([this] { ClearCache(); });
    // The hub does not hear of a cleared root, and the next player must not see these offers.
    Listen(source.AfterUpdateEvent(), [this, &source] {
        if (source.Present()) return;
        Drop();
        _scheduledClear.Stop();
    });
}

template <class T>
auto OffersCache<T>::GetOffer(std::int64_t id) -> Item {
    for (const Item& item : Cache())
        if (item->Id() == id) return item;
    return nullptr;
}

template <class T>
bool OffersCache<T>::IsSomethingNew() {
    UpdateSeenOffers();
    return std::ranges::any_of(
        Cache(), [this](const Item& item) { return !_seenOffers.Contains(item->Id()) && !IsBasicOffer(*item); });
}

template <class T>
void OffersCache<T>::MarkAsSeenAll() {
    if (PreloadCache()) _seenOffers.Set(CachedIds());
}

template <class T>
void OffersCache<T>::ClearCache() {
    // The list goes before the event is raised, so a listener that asks at once gets a fresh
    // build.
    Drop();
    _updateSeenOffers = true;
    Services::Core()->EventsHub.Rise(UpdateOffersEventData{});
}

template <class T>
bool OffersCache<T>::PreloadCache() {
    if (_isBuilt) return true;
    const std::int64_t now = Now();
    // Both the source and a server time above 1 are needed. Until then each question tries again.
    if (SourceOf<T>(_data).Empty() || now <= 1) return false;
    _cache = Build(now);
    // An empty result counts as built too, and is kept until the next clear.
    _isBuilt = true;
    ScheduleClearCache(now);
    return true;
}

template <class T>
auto OffersCache<T>::Cache() -> const Items& {
    PreloadCache();
    return _cache;
}

template <class T>
void OffersCache<T>::UpdateSeenOffers() {
    // The flag is tested last, so it stays set until a build has succeeded.
    if (PreloadCache() && std::exchange(_updateSeenOffers, false)) _seenOffers.KeepOnly(CachedIds());
}

template <class T>
std::int64_t OffersCache<T>::Now() const {
    return _data.ServerTimestamp.GetCurrentTimestamp();
}

template <class T>
void OffersCache<T>::Drop() {
    _cache.clear();
    _isBuilt = false;
}

template <class T>
void OffersCache<T>::ScheduleClearCache(std::int64_t now) {
    std::optional<std::int64_t> firstEnd;
    // Ends that are not ahead are skipped: at 100, ends of 0, 300 and 200 give 200.
    for (const Item& item : _cache)
        if (const std::int64_t end = EndOf(*item); end > now) firstEnd = std::min(end, firstEnd.value_or(end));

    // The old plan belongs to the previous list, so it stops even if no offer of this one ends.
    _scheduledClear.Stop();
    if (firstEnd) Run(_scheduledClear, AtServerTime(_data, *firstEnd, [this] { ClearCache(); }));
}

template <class T>
auto OffersCache<T>::CachedIds() const -> Ids {
    Ids ids;
    for (const Item& item : _cache) ids.push_back(item->Id());
    return ids;
}

template class OffersCache<Logic::Offer>;
template class OffersCache<ShopProduct>;

}  // namespace Velmora
