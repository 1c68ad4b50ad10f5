// Which invitations the player has looked at. Only the device knows, and it keeps one list for the search and one for
// the recommendation. The server's automatic invitations are its recommendations.
#pragma once
#include <cstdint>
#include <vector>

namespace Velmora {

bool HasUnseenInvitation();
void MarkInvitationsSeen();

std::vector<std::int64_t> RecommendedGuildIds();
bool HasUnseenRecommendation();  // a personal invitation counts too, and is never marked
void MarkRecommendationsSeen();

}  // namespace Velmora
