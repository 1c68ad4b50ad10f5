/*
 * Decides whether to offer a newer version, and answers the opener through onOpen. OpenPopup first
 * settles what the device knows by itself, then asks the server; TryShowUpdatePanel compares the
 * answer with the client and shows the panel. onClose goes to the panel, so it plays no part when
 * onOpen gets false.
 */
#include "client/shell/panels/UpdateAvailablePanel.h"

#include "client/shell/GameServices.h"
#include "client/shell/StorePage.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "game/runtime/GameVersion.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

static const Registered<UpdateAvailablePanel> registeredPanel{
    {"OpenStore", &UpdateAvailablePanel::OpenStore}, {"OnRemindMeLater", &UpdateAvailablePanel::OnRemindMeLater}};
static const Registered<UpdateChecker> registeredChecker;

bool IsNewerThanClient(std::string_view version) {
    const auto number = VersionNumber::Parse(version);
    return number && *number > GameVersion::Version();
}

void UpdateAvailablePanel::OpenStore() {
    OpenStorePage();
    Close();
}

void UpdateChecker::OpenPopup(Callback<bool> onOpen, Callback<> onClose) {
    // Both tests need no server, so a tutorial or a reminder still ahead saves the request.
    if (IsAnyTutorialActive() ||
        GameServices::LocalData()->NextUpdateReminderTs.Get() > GameServices::GetCurrentTimestamp())
        return onOpen(false);
    GameServices::Game()->ServerActions.CheckLatestVersion(
        AfterAnswer([onOpen, onClose] { TryShowUpdatePanel(onOpen, onClose); }));
}

void UpdateChecker::TryShowUpdatePanel(const Callback<bool>& onOpen, Callback<> onClose) {
    if (!IsNewerThanClient(GameServices::Data()->VersionLatest.Value)) return onOpen(false);
    PanelsManager::Show(PanelType::UpdateAvailable, HomePopup::Config{.OnClose = std::move(onClose)});
    // The day runs from the showing, whichever button is pressed: shown at 1000, the offer may
    // return from 87400 on. Without a newer version the time stays as it was, and the next opening
    // asks again.
    GameServices::LocalData()->NextUpdateReminderTs.Set(GameServices::GetCurrentTimestamp() + DAY_IN_SECONDS);
    onOpen(true);
}

}  // namespace Velmora
