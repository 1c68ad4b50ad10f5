/*
 * Opens the store address from the game settings, or shows an alert if there are no settings or no
 * address. A failure to open it is only logged.
 */
#include "client/shell/StorePage.h"

#include "client/shell/alerts/ErrorNotifier.h"
#include "engine/platform/Application.h"
#include "framework/core/ServiceLocator.h"
#include "game/runtime/GameSettings.h"

namespace Velmora {

void OpenStorePage() {
    const auto settings = GameSettings::Get();
    if (!settings || settings->StoreUrl().empty()) return ErrorNotifier::ShowAlert("I_NO_STORE_PAGE");
    if (!Application::Current().OpenUrl(settings->StoreUrl()))
        Services::Log().Warning("cannot open url: " + settings->StoreUrl());
}

}  // namespace Velmora
