#pragma once
#include "game/model/gifts/Award.h"
#include "game/model/rewards/Reward.h"

namespace Velmora::Bridge {

// A message from the game's team.
class PlayerMessage : public Award {
public:
    std::int64_t EndTimestamp() const override { return ExpirationTs.Value - EndMarginSeconds; }
    bool HasRewardToClaim() const override;

    Primitive<std::string> Title, Message, Sender;
    Primitive<std::int64_t> ExpirationTs;
    Primitive<int> Read, Taken;  // above 0 once it was read, once its reward was collected
    Bridge::Reward Reward;

protected:
    void List(Members& members) override;
};

class PlayerMessages : public AwardsContainer<PlayerMessage> {
public:
    AwardList GetMessages() const { return Inbox(); }              // without ids below 1
    std::shared_ptr<PlayerMessage> GetFirstUnreadMessage() const;  // the oldest
};

class UnreadMessagesCount : public Primitive<int> {};

}  // namespace Velmora::Bridge
