// What lands in a player's inbox, and what he gets out of it.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

struct Battle;
struct Call;

constexpr std::int64_t GiftLifeSeconds = 3600;

// Puts it among his gifts and tells him. It lasts GiftLifeSeconds from `time` on, unless `content` has its own "expts".
void Give(World& world, Player& player, const Document& content, std::int64_t time, std::int64_t now);
std::string PutAmongGifts(Player& player, const Document& content, std::int64_t time);  // untold; answers its id
// To the players of one that has ended. `marks` go into each gift, over what a league battle's has.
void GiveResults(World& world, const Battle& battle, const Document& marks, std::int64_t now);
// What a gift needs to give the "xp", "en", "gems" and "skin" of a "reward".
Document GiftOf(const Document& reward);

// Adds "giftselect": three gifts, for three guild mates. He may send one of them; until then each login adds it again.
void OfferGiftChoice(const Call& call, std::int64_t multiplier, Document& answer);

}  // namespace Server
