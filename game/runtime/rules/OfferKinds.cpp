/*
 * Builds the shop's lists of offers, one class for each kind. Build picks the records of its kind
 * that are valid at the given time and wraps them; the other methods read the result through
 * Cache(), and events clear it when its sources change. GemOffers and SpecialOffers share the
 * promotion types and divide them by whether they replace another offer. EnergyOffers instead
 * joins the static catalogue with the promotions stored on the device. What the player has seen is
 * kept in LocalDataManager, separately for each kind.
 */
#include "game/runtime/rules/OfferKinds.h"

#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>
#include <utility>

namespace Velmora {

namespace {

using Record = Logic::Offer::Record;

bool IsPlainPack(const Bridge::Offer& record) { return record.Type.Value == "Gem"; }
bool IsDailyFree(const Bridge::Offer& record) { return record.Type.Value == "DailyFree"; }
bool IsOnSale(const Bridge::Offer& record, std::int64_t now) { return record.IsActive(now) && record.CanBeBought(); }

auto Wrap(Record record, Record replaced = {}) {
    return std::make_shared<const Logic::Offer>(std::move(record), std::move(replaced));
}

// ReplaceId has 64 bits but offers are looked up by int. Without the range check 4294967297 would
// be cut down to 1 and could find an unrelated offer.
Record GetOfferToReplace(const Bridge::Offers& offers, const Bridge::Offer& record) {
    const std::int64_t id = record.ReplaceId.Value;
    return std::in_range<int>(id) ? offers.Find(static_cast<int>(id)) : nullptr;
}

// The result has only its product set. It has no end and no replaced product of its own, so
// replacements are never followed further than one step.
std::shared_ptr<const ShopProduct> GetProductToReplace(const Bridge::StaticShops& shops,
                                                       const Bridge::StaticShopProduct& promo) {
    auto product = shops.FindIf([&](const auto& other) { return other.Id.Value == promo.ReplaceId.Value; });
    return product ? std::make_shared<const ShopProduct>(ShopProduct{std::move(product)}) : nullptr;
}

// A list in the making. An item that is replaced leaves it. If that item comes only later, `Replaced` keeps it out.
template <class T>
struct Shelf {
    void Replace(std::int64_t id) {
        Replaced.insert(id);
        std::erase_if(Items, [&](const auto& item) { return item->Id() == id; });
    }

    std::vector<std::shared_ptr<const T>> Items;
    std::unordered_set<std::int64_t> Replaced;
};

}  // namespace

// ---- Gems

GemOffers::GemOffers(const Bridge::Root& data, LocalDataManager& localDataManager)
    : OffersCache(data, localDataManager.SeenGemOffers) {
    Listen<DailyReloadTimestampChangedEventData>([this](const DailyReloadTimestampChangedEventData& event) {
        // The event alone is not enough: the seen offers are kept unless the player's data was
        // reloaded since the previous timestamp.
        if (!_data.Player.WasReloadedSince(event.PreviousReloadTimestamp)) return;
        _seenOffers.Set({});
        ClearCache();
    });
}

bool GemOffers::IsGemOffer(const Bridge::Offer& record) {
    return IsPlainPack(record) || IsDailyFree(record) || IsPromoGemOffer(record);
}

bool GemOffers::IsPromoGemOffer(const Bridge::Offer& record) {
    return record.Type.Value == "PromoSeasonAll" || record.Type.Value == "PromoRandomOne";
}

GemOffers::Items GemOffers::Get() {
    // A copy, so that taking out the daily free offers leaves the cache whole for
    // IsSomethingNewInFreeOffers.
    Items offers = Cache();
    std::erase_if(offers, [](const Item& offer) { return IsDailyFree(*offer->Data); });
    return offers;
}

// Build fills _freeOffers as a side effect, so the cache has to be loaded before the list is read.
GemOffers::Items GemOffers::GetFreeOffers() { return PreloadCache() ? _freeOffers : Items{}; }

// A free offer that was replaced is not in the cache. It is never marked as seen, so it must not count.
bool GemOffers::IsSomethingNewInFreeOffers() {
    UpdateSeenOffers();
    return std::ranges::any_of(
        Cache(), [this](const Item& offer) { return IsDailyFree(*offer->Data) && !_seenOffers.Contains(offer->Id()); });
}

bool GemOffers::IsPromoOfferAvailable() {
    return std::ranges::any_of(Cache(), [](const Item& offer) { return IsPromoGemOffer(*offer->Data); });
}

GemOffers::Items GemOffers::Build(std::int64_t now) {
    Shelf<Logic::Offer> shelf;
    _freeOffers.clear();
    for (const auto& [id, record] : _data.Offers) {
        // Catches an offer whose replacement came earlier in the loop. If 7 replaces 3 and comes
        // first, 3 is skipped here; if 3 came first, Replace has taken it out again.
        if (shelf.Replaced.contains(id) || !IsGemOffer(*record) || !record->IsActive(now)) continue;

        const Record replaced = GetOfferToReplace(_data.Offers, *record);
        // A promotion here must have an offer to stand in for. SpecialOffers lists those whose
        // ReplaceId is 0.
        if (!replaced && IsPromoGemOffer(*record)) continue;
        // A daily free offer stays in the list even when it cannot be bought; any other kind is
        // dropped.
        if (!IsDailyFree(*record) && !record->CanBeBought()) continue;
        if (replaced && replaced->IsActive(now)) shelf.Replace(replaced->Id);
        // The replaced record is passed on even if it is no longer active, since it can still be
        // shown crossed out.
        shelf.Items.push_back(Wrap(record, replaced));
        if (IsDailyFree(*record)) _freeOffers.push_back(shelf.Items.back());
    }
    // A member is not moved implicitly on return, so without std::move the list would be copied.
    return std::move(shelf.Items);
}

bool GemOffers::IsBasicOffer(const Logic::Offer& offer) const { return IsPlainPack(*offer.Data); }

// ---- Energy

EnergyOffers::EnergyOffers(const Bridge::Root& data, LocalDataManager& localDataManager)
    : OffersCache(data, localDataManager.SeenEnergyOffers), _localDataManager(localDataManager) {
    Listen<Bridge::ShopPromotions>([this] { ClearCache(); });
    // The catalogue stays, but the stored promotions are now those of another player.
    Listen<Bridge::Login>([this] { ClearCache(); });
}

EnergyOffers::Item EnergyOffers::GetPromoOffer() {
    const std::int64_t now = Now();
    // The first stored promotion that still runs decides. An end equal to now counts as over, as
    // in ShopProduct::IsActive.
    for (const auto& [id, end] : _localDataManager.ShopPromotions.Get())
        if (now < end) return GetOffer(id);
    return nullptr;
}

EnergyOffers::Items EnergyOffers::Build(std::int64_t now) {
    const LocalDataManager::Promotions& promotions = _localDataManager.ShopPromotions.Get();
    Shelf<ShopProduct> shelf;
    for (const Bridge::StaticShopProduct& entry : _data.StaticShops) {
        if (shelf.Replaced.contains(entry.Id.Value)) continue;

        // An ordinary product keeps the end 0, which IsActive takes as no end.
        ShopProduct product{_data.StaticShops.Share(entry)};
        if (entry.IsPromo.Value) {
            const auto promotion =
                std::ranges::find_if(promotions, [&](const auto& stored) { return stored.first == entry.Id.Value; });
            // A promotion in the catalogue is shown only with a stored end that is still ahead: at
            // 100, an end of 100 is too late. The product it would replace then stays in the list.
            if (promotion == promotions.end() || promotion->second <= now) continue;
            product.EndTimestamp = promotion->second;
            product.ReplacedProduct = GetProductToReplace(_data.StaticShops, entry);
            if (product.ReplacedProduct) shelf.Replace(product.ReplacedProduct->Id());
        }
        shelf.Items.push_back(std::make_shared<const ShopProduct>(std::move(product)));
    }
    return std::move(shelf.Items);
}

// ---- Flash, special and chain offers

FlashOffers::FlashOffers(const Bridge::Root& data, LocalDataManager& localDataManager)
    : OffersCache(data, localDataManager.SeenFlashOffers) {}

// Any type that begins with "Flash" counts, so new variants need no change here. The season pack
// must match exactly, and its name differs from the gem promotion "PromoSeasonAll".
bool FlashOffers::IsFlashOffer(const Bridge::Offer& record) {
    return record.Type.Value.starts_with("Flash") || record.Type.Value == "PromoSeasonAllPack";
}

// Uses no Shelf: a replaced offer is attached for display, but it is not taken out of the list if
// it is a flash offer on sale itself.
FlashOffers::Items FlashOffers::Build(std::int64_t now) {
    Items offers;
    for (const auto& [id, record] : _data.Offers)
        if (IsFlashOffer(*record) && IsOnSale(*record, now))
            offers.push_back(Wrap(record, GetOfferToReplace(_data.Offers, *record)));
    return offers;
}

SpecialOffers::SpecialOffers(const Bridge::Root& data, LocalDataManager& localDataManager)
    : OffersCache(data, localDataManager.SeenSpecialOffers) {}

bool SpecialOffers::IsSpecialOffer(const Bridge::Offer& record) { return GemOffers::IsPromoGemOffer(record); }

SpecialOffers::Items SpecialOffers::Build(std::int64_t now) {
    Items offers;
    for (const auto& [id, record] : _data.Offers)
        if (IsSpecialOffer(*record) && record->ReplaceId.Value == 0 && IsOnSale(*record, now))
            offers.push_back(Wrap(record));
    return offers;
}

ChainOffers::ChainOffers(const Bridge::Root& data, LocalDataManager& localDataManager)
    : OffersCache(data, localDataManager.SeenChainOffers) {}

bool ChainOffers::IsChainOffer(const Bridge::Offer& record) { return record.Type.Value == "Chain"; }

// Takes the first unseen offer in the order of the cache, or null once all of them have been seen.
ChainOffers::Item ChainOffers::GetNewChainOffer() {
    for (const Item& offer : Cache())
        if (!_seenOffers.Contains(offer->Id())) return offer;
    return nullptr;
}

ChainOffers::Items ChainOffers::Build(std::int64_t now) {
    Items offers;
    for (const auto& [id, record] : _data.Offers)
        if (IsChainOffer(*record) && IsOnSale(*record, now)) offers.push_back(Wrap(record));
    return offers;
}

}  // namespace Velmora
