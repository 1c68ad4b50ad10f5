/*
 * Answers the panel layer's questions from the player's record and the static settings, and keeps
 * no state of its own. The choice of the first screen and the test for a removal share one helper,
 * so both judge a player without a guild alike.
 */
#include "client/shell/panels/ScreenRules.h"

#include "engine/base/Names.h"
#include "framework/core/Services.h"
#include "game/model/player/Player.h"
#include "game/model/server/StaticGameSettings.h"

namespace Velmora {
namespace {

bool WasEverRemoved(const Bridge::Player& player) {
    // A missing value counts as a removal too; a newcomer is known by a zero that is present.
    return !player.KickedFromGuild.Present() || player.KickedFromGuild.Value != 0;
}

Bridge::StaticGameSettings::ScreenNames KeepList(const Bridge::StaticGameSettings& settings, bool isIos,
                                                 DeviceGraphicsQuality memory) {
    if (memory == DeviceGraphicsQuality::Quality50)
        return isIos ? settings.KeepScreensIos50() : settings.KeepScreensAndroid50();
    if (memory == DeviceGraphicsQuality::Quality75)
        return isIos ? settings.KeepScreensIos75() : settings.KeepScreensAndroid75();
    // Whatever is neither 50 nor 75 ends up with the lists for 100.
    return isIos ? settings.KeepScreensIos100() : settings.KeepScreensAndroid100();
}

}  // namespace

PanelType FirstScreenOf(const Bridge::Player& player, PanelType home) {
    if (player.GuildId.Value != 0) return home;
    return WasEverRemoved(player) ? PanelType::GuildKicked : PanelType::ChooseGuildPanelV2;
}

bool IsRemovedFromGuild(const Bridge::Player& player) {
    return player.GuildId.Present() && player.GuildId.Value == 0 && WasEverRemoved(player);
}

bool StaysInMemory(PanelType type, const Bridge::StaticGameSettings& settings, Platform platform,
                   DeviceGraphicsQuality memory) {
    // This has to come first, since KeepList takes whatever is not iOS for Android.
    if (platform == Platform::Unknown) {
        Services::Log().Warning("unsupported platform to keep screen", {NameOf(platform)});
        return false;
    }
    const auto names = KeepList(settings, platform == Platform::IOS, memory);
    // Without a list each screen stays, while a list that is there but empty keeps none.
    return !names || std::ranges::find(*names, NameOf(type)) != names->end();
}

}  // namespace Velmora
