#pragma once
#include "engine/scene/Owner.h"

namespace Velmora {

namespace Bridge {
class Award;
class Root;
}  // namespace Bridge

// The player's inbox. It takes gifts and messages out of the root when they expire. Either way it announces
// Bridge::Gifts, since one screen lists both.
class GiftsInventory final : public Owner {
public:
    explicit GiftsInventory(std::shared_ptr<Bridge::Root> data);

    // The newest first. Battle results and the gifts that have a popup of their own are not among them.
    std::vector<std::shared_ptr<Bridge::Award>> GetGiftsAndMessages() const;

    void RemoveExpiredGifts();
    void RemoveExpiredPlayerMessages();

private:
    template <class Awards>
    void RemoveExpired(Awards& awards, Latest& nextEnd);

    const std::shared_ptr<Bridge::Root> _data;
    Latest _nextGiftEnd, _nextMessageEnd;
};

}  // namespace Velmora
