// The choices of the panel layer.
#pragma once
#include "client/shell/panels/PanelType.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/ui/settings/DeviceMemoryProfile.h"

namespace Velmora {

namespace Bridge {
class Player;
class StaticGameSettings;
}  // namespace Bridge

// The first screen after the login: `home` for a member of a guild, the choice of a guild for a newcomer, the bad news
// for whoever was removed from one.
PanelType FirstScreenOf(const Bridge::Player& player, PanelType home);
bool IsRemovedFromGuild(const Bridge::Player& player);  // not while their guild is unknown

// Whether a screen that has left the stack is kept for its next opening.
bool StaysInMemory(PanelType type, const Bridge::StaticGameSettings& settings, Platform platform,
                   DeviceGraphicsQuality memory);

}  // namespace Velmora
