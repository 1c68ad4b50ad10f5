#include "game/model/gifts/Award.h"

#include "game/model/gifts/Gifts.h"
#include "game/model/gifts/PlayerMessages.h"

#include <algorithm>

namespace Velmora::Bridge {

void Award::List(Members& members) { members("ts", Timestamp); }

bool Award::Comparer(const Award& a, const Award& b) {
    return std::pair(a.Timestamp.Value, a.Id) > std::pair(b.Timestamp.Value, b.Id);
}

template <class T>
bool AwardsContainer<T>::RemoveExpired(std::int64_t now) {
    const std::size_t before = this->Size();
    this->RemoveIf([&](const Award& award) { return award.Id > 0 && award.SecondsToExpire(now) <= 0; });
    return this->Size() != before;
}

template <class T>
int AwardsContainer<T>::GetAwardsToClaimCount() const {
    return static_cast<int>(std::ranges::count_if(Inbox(), &T::HasRewardToClaim));
}

template <class T>
int AwardsContainer<T>::GetAwardsExpireSoonCount(std::int64_t now) const {
    return static_cast<int>(std::ranges::count_if(Inbox(), [&](const auto& award) {
        return award->HasRewardToClaim() && award->SecondsToExpire(now) < DAY_IN_SECONDS;
    }));
}

template <class T>
void AwardsContainer<T>::PreloadCache() const {
    if (_cache.Value) return;
    _cache.Value = SortedAwards();
    std::erase_if(*_cache.Value, [](const auto& award) { return award->Id <= 0; });
}

template <class T>
auto AwardsContainer<T>::Inbox() const -> const AwardList& {
    PreloadCache();
    return *_cache.Value;
}

template <class T>
auto AwardsContainer<T>::SortedAwards() const -> AwardList {
    AwardList awards = this->FindAll([](const Award& award) { return award.Deleted.Value <= 0; });
    std::ranges::sort(awards, [](const auto& a, const auto& b) { return Award::Comparer(*a, *b); });
    return awards;
}

template class AwardsContainer<Gift>;
template class AwardsContainer<PlayerMessage>;

void PlayerMessage::List(Members& members) {
    members("t", Title)("msg", Message)("s", Sender)("exp", ExpirationTs)("rd", Read)("tkn", Taken)("reward", Reward);
    Award::List(members);
}

bool PlayerMessage::HasRewardToClaim() const { return Taken.Value <= 0 && Reward.Present() && !Reward.Get().empty(); }

std::shared_ptr<PlayerMessage> PlayerMessages::GetFirstUnreadMessage() const {
    const AwardList& messages = Inbox();
    const auto unread =
        std::find_if(messages.rbegin(), messages.rend(), [](const auto& message) { return message->Read.Value <= 0; });
    return unread == messages.rend() ? nullptr : *unread;
}

}  // namespace Velmora::Bridge
