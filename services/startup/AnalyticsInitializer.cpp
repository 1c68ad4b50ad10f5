/*
 * Builds a table of named steps and works through it in a coroutine, with a frame between two
 * steps. Services are looked up at the moment a step or an event needs them, since some are
 * created by earlier steps. Beside the table there are two listeners: one has account data sent
 * after a login, the other puts links from Firebase among the waiting deep links.
 */
#include "services/startup/AnalyticsInitializer.h"

#include "engine/base/Console.h"
#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"
#include "game/model/DeepLinks.h"
#include "game/model/Root.h"
#include "game/runtime/Game.h"
#include "game/runtime/GameStates.h"
#include "services/notifications/NotificationsInitializer.h"
#include "services/notifications/TokenHandler.h"
#include "services/reports/AppsFlyerService.h"
#include "services/reports/GameAnalyticsService.h"
#include "services/social/FacebookService.h"
#include "services/startup/FirebaseCore.h"
#include "services/store/StoreInitializer.h"
#include "services/telemetry/GamePerformanceManager.h"
#include "services/tracking/IAppTracking.h"

#include <algorithm>

namespace Velmora {

namespace {

const Registered<AnalyticsInitializer> registered;

constexpr const char* Recording = "analytics_init";

template <class Service>
ServiceHandle<Service> Find() {
    return Services::Core()->TryGetService<Service>();
}

// The lookup is inside the returned function, so it happens when the step runs. Done while the
// table is built, it would miss FirebaseCore, which a step of the same table creates.
template <class Service>
std::function<void()> CallIfThere(void (Service::*function)()) {
    return [function] {
        if (const auto service = Find<Service>()) (*service.*function)();
    };
}

void CreateAnalytics() {
    if (const auto performance = Find<GamePerformanceManager>())
        performance->StartRecording(Recording, GamePerformanceManager::Stage::Analytics);
    Analytics::Create();
}

void AddDynamicLink(const std::string& link) {
    Console::Info("Received dynamic link " + link);
    if (const auto links = Find<DeepLinks>()) links->Add("firebase", link);
}

void InitializeSocialNetwork() {
    const auto facebook = Find<IFacebook>();
    if (!facebook) return;
    facebook->Initialize();
    const auto tracking = Find<IAppTracking>();
    // Without a tracking service this passes false, the same as for a status other than
    // Authorized.
    facebook->SetAdvertiserTrackingEnabled(tracking && tracking->Status() == AuthorizationStatus::Authorized);
}

void FinishRecording() {
    if (const auto performance = Find<GamePerformanceManager>()) performance->FinishRecording(Recording);
}

bool IsPlayerLoggedIn() {
    const auto game = Find<Game>();
    return game && game->IsPlayerLoggedIn();
}

void SendAttributionId(const std::string& id, Callback<bool> onFinish) {
    Game& game = *Find<Game>();
    const auto& known = game.DataProvider.Data->AppsflyerIds;
    // An id that the player's data already lists is answered with success and no request, so a
    // repeated login does not send it again.
    if (std::find(known.begin(), known.end(), id) != known.end()) return onFinish(true);
    game.Gameplay.ServerActions.SendAppsFlyerData(id, onFinish);
}

}  // namespace

void AnalyticsInitializer::Initialize(Callback<> onFinishedOnce) {
    // The flag is set before the first step, so a second caller is answered at once even while the
    // steps are running, and the listener below is added a single time.
    if (std::exchange(_initialized, true)) return onFinishedOnce();
    Listen<GameStateEventData>([](const GameStateEventData& event) {
        const auto attribution = Find<AppsFlyerService>();
        if (attribution && event.Is<GameStatePlayerLoggedIn>())
            attribution->SendAccountData(SendAttributionId, IsPlayerLoggedIn);
    });
    Run(StartServices(std::move(onFinishedOnce)));
}

Routine AnalyticsInitializer::StartServices(Callback<> onFinished) {
    struct Step {
        const char* LogText;
        std::function<void()> Action;
    };
    const auto setUp = [](auto part) {
        return [part] {
            if (part) part->Setup();
        };
    };
    // The order counts: a create stands ahead of the init that looks its service up, and the
    // recording that the analytics step opens is closed by the last one.
    const Step steps[] = {
        {"started", [] {}},
        {"tessane analytics create", CreateAnalytics},
        {"apps flyer create", AppsFlyerService::Create},
        {"game analytics create", GameAnalyticsService::Create},
        {"store setup", setUp(_storeInitializer)},
        {"firebase create", [this] { CreateMobileBackend(); }},
        {"firebase init", CallIfThere(&FirebaseCore::Initialize)},
        {"notifications init", setUp(_notificationsInitializer)},
        {"notifications ask for token", CallIfThere(&TokenHandler::AskForToken)},
        {"facebook create", FacebookFactory::Create},
        {"facebook init", InitializeSocialNetwork},
        {"tessane analytics init", CallIfThere(&Analytics::Initialize)},
        {"finished", FinishRecording},
    };
    for (const Step& step : steps) {
        // There is no wait ahead of the first step, so the thirteen steps have twelve waits
        // between them.
        if (&step != steps) co_await Frames(1);
        _logger.Info(step.LogText);
        Guard(step.Action);  // a service that fails does not keep the player out
    }
    onFinished();
}

void AnalyticsInitializer::CreateMobileBackend() {
    FirebaseCore::Create();
    _logger.Info("firebase dynamic links");
    // Attached in the step before Firebase is initialized, so a link that arrives during the
    // initialization finds its listener.
    Listen(Find<FirebaseCore>()->Backend.DynamicLinkReceived, [](const std::string& link) { AddDynamicLink(link); });
}

}  // namespace Velmora
