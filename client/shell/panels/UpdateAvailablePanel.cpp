#include "client/shell/panels/UpdateAvailablePanel.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "engine/platform/Application.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameSettings.h"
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
    if (const auto settings = GameSettings::Get()) {
        const std::string& url = settings->StoreUrl();
        if (!Application::Current().OpenUrl(url)) Services::Log().Warning("cannot open url: " + url, {}, this);
    }
    Close();
}

void UpdateChecker::OnEnable() {
    // After a reload the old connection's answer never comes, and the queue would wait for it.
    Listen<RefreshDataEventData>([this] { _isAnswered = true; });
}

void UpdateChecker::OpenPopup(Callback<bool> onOpen, Callback<> onClose) {
    if (IsAnyTutorialActive() ||
        GameServices::LocalData()->NextUpdateReminderTs.Get() > GameServices::GetCurrentTimestamp())
        return onOpen(false);
    Run(_offer, AskAndOffer(std::move(onOpen), std::move(onClose)));
}

Routine UpdateChecker::AskAndOffer(Callback<bool> onOpen, Callback<> onClose) {
    _isAnswered = false;
    GameServices::Game()->ServerActions.CheckLatestVersion(Late(_question, [this] { _isAnswered = true; }));
    co_await Until([this] { return _isAnswered; });
    // The rest of the answer is told a frame later. A screen that it brings goes first: of two at once, one gets lost.
    co_await Frames(1);
    co_await Until([] { return !GameServices::GetService<PanelsManager>()->IsLoadingPanel(); });
    TryShowUpdatePanel(onOpen, onClose);
}

void UpdateChecker::TryShowUpdatePanel(const Callback<bool>& onOpen, Callback<> onClose) {
    if (!IsNewerThanClient(GameServices::Data()->VersionLatest.Value)) return onOpen(false);
    PanelsManager::Show(PanelType::UpdateAvailable, HomePopup::Config{.OnClose = std::move(onClose)});
    GameServices::LocalData()->NextUpdateReminderTs.Set(GameServices::GetCurrentTimestamp() + DAY_IN_SECONDS);
    onOpen(true);
}

}  // namespace Velmora
