#pragma once
#include "localserver/world/Player.h"

namespace Server {

// Gives what a "reward" names: "en", "gems", "xp", "xp_pct", "spass_pts", "skin", "skin1", "skin2", and "skins" with
// "skins_amount". The answer gets the gains in "player" and "player_skins", and a new level's rewards.
// An item that the player owns already comes as energy, and the result is how much. Only mounts and keys come again,
// since they are used up.
std::int64_t GrantReward(const World& world, Player& player, const Document& reward, Document& answer);
std::int64_t XpOf(const Player& player, const Document& reward);  // its "xp", and its "xp_pct" of the player's level

}  // namespace Server
