#pragma once
#include "framework/net/mirror/Tree.h"
#include "game/model/gifts/GiftType.h"

namespace Velmora::Bridge {

class GiftToSend : public Entity {
public:
    Primitive<GiftType> Type;
    Primitive<std::int64_t> Amount;
    Primitive<std::int64_t> PlayerId;  // the guild mate who would get it

protected:
    void List(Members& members) override;
};

// What the player may hand out after rolling a gift.
class GiftSelect : public Array<GiftToSend> {
public:
    std::shared_ptr<const GiftToSend> GetSelection(int index) const;  // null outside the list
};

}  // namespace Velmora::Bridge
