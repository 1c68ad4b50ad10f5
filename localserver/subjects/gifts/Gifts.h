// What lands in a player's inbox, and what they get out of it.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

struct Battle;
struct Call;

constexpr std::int64_t GiftLifeSeconds = 3600;

// Puts a gift among the player's and tells them. It lasts GiftLifeSeconds from `time` on, unless `content` has "expts".
void Give(World& world, Player& player, const Document& content, std::int64_t time, std::int64_t now);
std::string PutAmongGifts(Player& player, const Document& content, std::int64_t time);  // without telling; gives its id
// Gives the players of an ended battle their results. `marks` complete or replace what a league battle's gift has.
void GiveResults(World& world, const Battle& battle, const Document& marks, std::int64_t now);
// The members that a gift needs to give the "xp", "en", "gems" and "skin" of a "reward".
Document GiftOf(const Document& reward);

// Adds "giftselect": three gifts, for three guild mates. Each login adds it again until the player has sent one.
void OfferGiftChoice(const Call& call, std::int64_t multiplier, Document& answer);

}  // namespace Server
