#pragma once
#include "client/battle/GuildPair.h"

namespace Velmora {

// The result of a battle, which waits to be claimed. A tap opens its summary.
class BattleRewardSlot : public Component {
public:
    void Setup(std::shared_ptr<const Bridge::Gift> gift);
    void Claim();

private:
    Ref<GuildPair> _guilds = Field("_guilds");
    Ref<TextSetter> _header = Field("_header", Optional);

    std::int64_t _giftId = 0;
};

}  // namespace Velmora
