// The players' pictures: those in localserver/data/avatars/ for the world's own people, and what the players upload.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

std::int64_t AvatarVersionOf(PlayerId ownPerson);  // for "av": 0 for every fourth

}  // namespace Server
