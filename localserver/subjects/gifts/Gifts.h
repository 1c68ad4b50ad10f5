// What lands in a player's inbox, and what he gets out of it.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

struct Battle;

constexpr std::int64_t GiftLifeSeconds = 3600;

void Welcome(World& world, Player& player, std::int64_t now);  // a guild mate's gift to a newcomer
// Removes the gifts that have expired, and pushes those of guild mates that have fallen due.
void RenewGifts(World& world, Player& player, std::int64_t now);
void GiveResults(World& world, const Battle& battle, std::int64_t now);  // to the players of one that has ended

// False when he has no such gift. A new level is added to the answer.
bool CollectGift(Player& player, std::int64_t giftId, Document& answer);

void OfferGiftChoice(World& world, Player& player, std::int64_t multiplier);  // three gifts, for three guild mates
// `number` counts from 1. False when he has no such choice; he has none afterwards.
bool SendChosenGift(World& world, Player& player, std::int64_t number, std::int64_t now);

}  // namespace Server
