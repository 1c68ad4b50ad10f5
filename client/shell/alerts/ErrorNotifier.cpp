/*
 * Shows alerts on one banner and hides them after a delay. Static calls find the banner through
 * the service locator, while events reach it through the listeners of OnWake. Show, HideRefusal
 * and HideAfter share the container, the running delay and the refusal mark.
 */
#include "client/shell/alerts/ErrorNotifier.h"

#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/core/ServiceLocator.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "framework/net/connection/GameState.h"
#include "framework/ui/links/SharingUtils.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameStates.h"

namespace Velmora {

static const Registered<ErrorNotifier> registered;

static constexpr float RefusalSeconds = 10;  // longer than it takes until the next start is refused

void ErrorNotifier::ShowAlertTranslated(std::string_view text) {
    if (const auto banner = Services::Core()->TryGetService<ErrorNotifier>())
        banner->Show(text);
    else
        Services::Log().Info("error notifier is not present, skipping alert");
}

void ErrorNotifier::OnWake() {
    // Alerts go to the banner that woke last.
    if (Services::Core()->HasService<ErrorNotifier>()) Services::Core()->RemoveService(this);
    Services::Core()->AddService(this);
    Listen<ErrorEventData>([this](const ErrorEventData& event) { Show(event.Message); });
    Listen<SharedThroughClipboardEvent>([] { ShowAlert("T_LINK_COPIED"); });
    Listen<GameStateEventData>([this](const GameStateEventData& event) {
        if (event.Is<GameStateCritical>()) Show(event.Error);
        if (event.Is<GameStateStartRefused>()) {
            // A refusal brings no text of its own: it marks the alert that is already on the
            // banner and gives it a new delay of 10 seconds.
            _isRefusal = true;
            HideAfter(RefusalSeconds);
        }
        if (event.Is<GameStatePlayerLoggedIn>() || event.Is<GameStateMaintenance>() ||
            event.Is<GameStateUpdateRequired>())
            HideRefusal();
    });
    Listen<PlayerLoggedInEventData>(&ErrorNotifier::HideRefusal);
}

void ErrorNotifier::Show(std::string_view text) {
    if (text.empty()) return;
    _message->SetText(std::string(text));
    _container->SetActive(true);
    // Clears the mark, so that a login doesn't hide a later alert that has nothing to do with the
    // refusal.
    _isRefusal = false;
    HideAfter(_hideDelaySeconds);
}

void ErrorNotifier::HideRefusal() {
    if (_isRefusal) _container->SetActive(false);
}

void ErrorNotifier::HideAfter(float seconds) {
    // One delay runs at a time. If an older one went on, an alert shown 1.5 seconds after another
    // would vanish after half a second instead of 2.
    Run(_hiding, After(seconds, [this] { _container->SetActive(false); }));
}

}  // namespace Velmora
