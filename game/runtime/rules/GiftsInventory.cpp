/*
 * Keeps expired gifts and messages out of the root and merges the two lists for the inbox. Each
 * list has its own timer, set for the next end among its awards. New data for a list, or its
 * timer, starts RemoveExpired, which cleans the list, announces a change and sets the timer again.
 */
#include "game/runtime/rules/GiftsInventory.h"

#include "framework/core/ServiceLocator.h"
#include "game/model/Root.h"
#include "game/runtime/rules/ServerTime.h"

#include <algorithm>

namespace Velmora {

GiftsInventory::GiftsInventory(std::shared_ptr<Bridge::Root> data) : _data(std::move(data)) {
    Listen<Bridge::Gifts>(&GiftsInventory::RemoveExpiredGifts);
    Listen<Bridge::PlayerMessages>(&GiftsInventory::RemoveExpiredPlayerMessages);
    // The root may already hold awards, for which no event will come, so both lists are cleaned
    // and timed at once.
    RemoveExpiredGifts();
    RemoveExpiredPlayerMessages();
}

std::vector<std::shared_ptr<Bridge::Award>> GiftsInventory::GetGiftsAndMessages() const {
    std::vector<std::shared_ptr<Bridge::Award>> awards;
    // A merge, not a sort: both lists must already be in the order of Comparer. Of two equal
    // awards the gift comes first.
    std::ranges::merge(_data->Gifts.GetGifts(), _data->PlayerMessages.GetMessages(), std::back_inserter(awards),
                       [](const auto& a, const auto& b) { return Bridge::Award::Comparer(*a, *b); });
    return awards;
}

void GiftsInventory::RemoveExpiredGifts() { RemoveExpired(_data->Gifts, _nextGiftEnd); }

void GiftsInventory::RemoveExpiredPlayerMessages() { RemoveExpired(_data->PlayerMessages, _nextMessageEnd); }

template <class Awards>
void GiftsInventory::RemoveExpired(Awards& awards, Latest& nextEnd) {
    const std::int64_t now = _data->ServerTimestamp.GetCurrentTimestamp();
    // The pointer shares ownership of the whole root but points at its gifts, so nothing is
    // copied.
    if (awards.RemoveExpired(now))
        Services::Core()->EventsHub.Rise(std::shared_ptr<const Bridge::Gifts>(_data, &_data->Gifts));

    std::optional<std::int64_t> earliest;
    for (const auto& [id, award] : awards) {
        const std::int64_t end = award->EndTimestamp();
        // With now at 100 and ends of 0, 150 and 120, the timer is set for 120. Ends that are not
        // in the future set none.
        if (end > now && (!earliest || end < *earliest)) earliest = end;
    }
    // Also needed when no end is left, or the old timer would still run.
    nextEnd.Stop();
    if (earliest) Run(nextEnd, AtServerTime(*_data, *earliest, [&, this] { RemoveExpired(awards, nextEnd); }));
}

}  // namespace Velmora
