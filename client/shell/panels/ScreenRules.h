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

// After the login: `home` in a guild, the choice of one for a newcomer, the bad news for who was removed.
PanelType FirstScreenOf(const Bridge::Player& player, PanelType home);
bool IsRemovedFromGuild(const Bridge::Player& player);  // not while his guild is unknown

// Whether a screen that has left the stack is kept for its next opening.
bool StaysInMemory(PanelType type, const Bridge::StaticGameSettings& settings, Platform platform,
                   DeviceGraphicsQuality memory);

}  // namespace Velmora
