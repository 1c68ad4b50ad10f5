#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora::Bridge {

// What waits in the player's inbox until it is collected or expires.
class Award : public Entity {
public:
    static bool Comparer(const Award& a, const Award& b);  // whether `a` is listed first: the newer, then the higher id

    virtual std::int64_t EndTimestamp() const = 0;
    virtual bool HasRewardToClaim() const = 0;
    std::int64_t SecondsToExpire(std::int64_t now) const { return EndTimestamp() - now; }

    std::int64_t Id = 0;  // the server's are above 0
    Primitive<std::int64_t> Timestamp;

protected:
    static constexpr int EndMarginSeconds = 2;  // an award ends this much before the time that the server names

    void List(Members& members) override;
};

// Awards by id. Its queries give copies of its lists, the newest award first, so that callers may collect awards while
// they go through one. T is Gift or PlayerMessage.
template <class T>
class AwardsContainer : public Map<std::int64_t, T> {
public:
    using AwardList = std::vector<std::shared_ptr<T>>;
    static constexpr int DAY_IN_SECONDS = 86400;

    std::shared_ptr<T> Get(std::int64_t id) const { return this->Find(id); }
    bool RemoveExpired(std::int64_t now);  // true if there were any; those that the client made stay

    // Both count in the inbox only.
    int GetAwardsToClaimCount() const;
    int GetAwardsExpireSoonCount(std::int64_t now) const;  // to claim, with less than a day left

    virtual void PreloadCache() const;           // the queries do that themselves
    void ClearCache() { _cache.Value.reset(); }  // after a Set on an award; each change of the map does it too

protected:
    void OnUpdate(Change) override { ClearCache(); }
    const AwardList& Inbox() const;  // holds until the next change
    AwardList SortedAwards() const;  // all that are not marked as deleted

    mutable NotCopied<std::optional<AwardList>> _cache;  // the inbox
};

}  // namespace Velmora::Bridge
