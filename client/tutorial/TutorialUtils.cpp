/*
 * Runs actions when a panel opens or closes, when time or frames have passed, or when a condition
 * holds. The functions share one Waits component, found on the manager's object or added there on
 * first use. Panel waits are queued by panel type, while the others run as routines that end when
 * the component is disabled.
 */
#include "client/tutorial/TutorialUtils.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/tutorial/TutorialManager.h"

#include <deque>
#include <map>

namespace Velmora {

namespace {

using TutorialUtils::Action;

// The one owner of all waits: they end when it is disabled. It sits beside the manager, and so ends with the scene.
class Waits : public Component {
public:
    using Component::LateUntilDisabled;
    using Component::RunUntilDisabled;

    // Actions for the same panel type run in the order they were added.
    void ForOpening(PanelsManager& panels, PanelType type, Action action) {
        _onPanelOpened[type].push_back(std::move(action));
        Listen(panels.PanelOpenedEvent, &Waits::OnPanelOpened);
    }
    void ForClosing(PanelsManager& panels, PanelType type, Action action) {
        _onPanelClosed[type].push_back(std::move(action));
        Listen(panels.PanelClosedEvent, &Waits::OnPanelClosed);
    }

private:
    using Lists = std::map<PanelType, std::deque<Action>>;

    // If an action run by RunAll disables this component, the emptied queue also ends that loop at
    // its next lookup.
    void OnDisable() override {
        _onPanelOpened.clear();
        _onPanelClosed.clear();
    }

    void OnPanelOpened(PanelsManager::Panel& panel) { RunAll(_onPanelOpened, panel.Type()); }
    void OnPanelClosed(PanelsManager::Panel& panel) { RunAll(_onPanelClosed, panel.Type()); }

    // An action may add a wait, play the next steps or stop the tutorial, so the list is looked up anew each time.
    static void RunAll(Lists& lists, PanelType type) {
        while (!lists[type].empty()) {
            // The action leaves the queue before it runs, so an event raised inside it cannot run
            // it again. With A and B queued, an A that raises the same event has B run within it,
            // and the outer loop then finds nothing left.
            const Action action = std::move(lists[type].front());
            lists[type].pop_front();
            if (action) action();
        }
    }

    Lists _onPanelOpened, _onPanelClosed;
};

Ref<Waits> FindWaits() {
    const auto tutorials = GameServices::TryGetService<TutorialManager>();
    if (!tutorials) return {};
    const Ref<Waits> waits = tutorials->Object().Get<Waits>();
    return waits ? waits : &tutorials->Object().Add<Waits>();
}

// Both functions are taken by value, so the coroutine owns them for as long as it waits.
Routine When(std::function<bool()> predicate, Action action) {
    co_await Until(std::move(predicate));
    action();
}

void Start(Routine routine) {
    if (const auto waits = FindWaits()) waits->RunUntilDisabled(std::move(routine));
}

}  // namespace

void TutorialUtils::WaitForPanelOpened(PanelType type, Action action) {
    const auto panels = GameServices::TryGetService<PanelsManager>();
    // Without the panels service the action is dropped, not run at once.
    if (const auto waits = FindWaits(); waits && panels) waits->ForOpening(*panels, type, std::move(action));
}

void TutorialUtils::WaitForPanelClosed(PanelType type, Action action) {
    const auto panels = GameServices::TryGetService<PanelsManager>();
    if (const auto waits = FindWaits(); waits && panels) waits->ForClosing(*panels, type, std::move(action));
}

void TutorialUtils::WaitSeconds(float seconds, Action action) {
    if (seconds > 0 && action) Start(After(seconds, std::move(action)));
}

void TutorialUtils::WaitFrames(int frames, Action action) {
    if (frames > 0 && action) Start(AfterFrames(frames, std::move(action)));
}

void TutorialUtils::WaitUntil(std::function<bool()> predicate, Action action) {
    if (predicate && action) Start(When(std::move(predicate), std::move(action)));
}

// Without a manager the returned callback is empty. The action must be callable, since the wrapper
// invokes it without a test.
Callback<> TutorialUtils::UntilCleared(Action action) {
    const auto waits = FindWaits();
    if (!waits) return {};
    return waits->LateUntilDisabled([action = std::move(action)] { action(); });
}

void TutorialUtils::ClearAll() {
    const auto waits = FindWaits();
    if (!waits) return;
    // Disabling empties the panel queues and ends the routines. Enabling again readies the same
    // component for the waits of the next tutorial.
    waits->SetEnabled(false);
    waits->SetEnabled(true);
}

}  // namespace Velmora
