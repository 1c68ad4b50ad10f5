/*
 * Loads the game's settings from the content under one path, which also registers them, and picks
 * the store address by platform.
 */
#include "game/runtime/GameSettings.h"

#include "engine/content/Resources.h"
#include "framework/core/device/DeviceInfo.h"

namespace Velmora {

namespace {

constexpr const char* Path = "GameSettings";
const RegisteredSettings<GameSettings> registered{Path};

}  // namespace

std::shared_ptr<const GameSettings> GameSettings::Get() {
    return Resources::Current().LoadSettings<GameSettings>(Path);
}

const std::string& GameSettings::StoreUrl() const {
    // Any platform other than iOS gets the Android address.
    return DeviceInfo::Platform == Platform::IOS ? IOSStoreURL : AndroidStoreURL;
}

}  // namespace Velmora
