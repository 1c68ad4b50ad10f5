/*
 * Measures the loading of the game and of battles as groups and recordings of the Android
 * performance tuner, and reports the duration of a first game loading to analytics. Each Begin
 * opens a group that the matching End closes; at most one group is open, tracked by _currentPanel
 * and _groupResult. Recordings run beside it, keyed by name. Without UseAndroidPerformanceTuner
 * the tuner is left alone, while the analytics duration is still taken.
 */
#include "services/telemetry/GamePerformanceManager.h"

#include "engine/base/Names.h"
#include "framework/core/ServiceLocator.h"
#include "framework/net/messages/AnalyticsParameters.h"
#include "game/runtime/LocalDataManager.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

using LoadingState = LoadingTelemetry::LoadingState;
using Connectivity = LoadingTelemetry::Connectivity;

// An empty reachability equals neither constant and so gives Unknown, which is what battle loading
// gets by passing nullopt.
Connectivity ConnectivityOf(std::optional<NetworkReachability> reachability) {
    if (reachability == NetworkReachability::ReachableViaLocalAreaNetwork) return Connectivity::Wifi;
    if (reachability == NetworkReachability::ReachableViaCarrierDataNetwork) return Connectivity::Cellular;
    return Connectivity::Unknown;
}

double Now() { return Services::Core()->TimestampGenerator.GetSecondsFromStartup(); }

}  // namespace

Routine GamePerformanceManager::Initialize() {
    if (!UseAndroidPerformanceTuner) co_return;
    co_await EndOfFrame();
    _logger.Info("started with code: " + NameOf(_tuner.Start()));
    Listen(_tuner.Uploaded,
           [this](const std::string& name) { _logger.Info("telemetry uploaded with request name: " + name); });
    Listen(_tuner.FidelityParamsReceived,
           [this](const std::string& text) { _logger.Info("fidelity params: " + text); });
    // A pause forgets the start time, so that a loading it interrupts does not report the paused
    // time as loading.
    Listen(Services::Core()->ApplicationController.PauseEvent, [this] { _gameLoadingStart.reset(); });
}

void GamePerformanceManager::BeginGameLoading() {
    const auto localData = Services::Core()->TryGetService<LocalDataManager>();
    if (!localData) return;
    // FirstGameStartEver outranks FirstGameLoadingPanel: with both set the state is FirstRun, with
    // just the second ColdStart, with neither HotStart.
    const LoadingState state = localData->FirstGameStartEver.Get() ? LoadingState::FirstRun
                               : localData->FirstGameLoadingPanel  ? LoadingState::ColdStart
                                                                   : LoadingState::HotStart;
    if (UseAndroidPerformanceTuner) StartGroup(Panel::Loading, state, Device::Current().Reachability());
    if (localData->FirstGameLoadingPanel) _gameLoadingStart = Now();
}

void GamePerformanceManager::EndGameLoading() {
    // Taking the start also clears it, so one start is reported at most once; 2.5 seconds are sent
    // as 2500 milliseconds.
    const auto start = std::exchange(_gameLoadingStart, std::nullopt);
    if (const auto parameters = Services::Core()->TryGetService<AnalyticsParameters>(); parameters && start)
        parameters->StartDuration.Set(static_cast<std::int64_t>((Now() - *start) * 1000));
    FinishGroup(Panel::Loading);
}

void GamePerformanceManager::BeginBattleLoading(bool panelInCache) {
    StartGroup(Panel::Battle, panelInCache ? LoadingState::HotStart : LoadingState::ColdStart, std::nullopt);
    // Comes after StartGroup, since the annotation names the panel of the open group.
    StartRecording(NameOf(Panel::Battle), Stage::Instantiate);
}

void GamePerformanceManager::EndBattleLoading() {
    FinishRecording(NameOf(Panel::Battle));
    FinishGroup(Panel::Battle);
}

void GamePerformanceManager::StartGroup(Panel panel, LoadingState state,
                                        std::optional<NetworkReachability> reachability) {
    if (!UseAndroidPerformanceTuner) return;
    LogVerbose("starting group: " + NameOf(panel));
    if (panel == Panel::Invalid || panel == Panel::None) return _logger.Warning("cannot start invalid group");
    if (_currentPanel != Panel::None) {
        _logger.Warning(fmt::format("not finished {} group, restarting...", NameOf(_currentPanel)));
        StopGroup();
    }
    // Set before the call below, because Annotation reads it.
    _currentPanel = panel;
    _groupResult = _tuner.StartGroup({state, ConnectivityOf(reachability)}, Annotation(Stage::None));
}

void GamePerformanceManager::FinishGroup(Panel panel) {
    if (!UseAndroidPerformanceTuner) return;
    LogVerbose("finishing group: " + NameOf(panel));
    // A finish for another panel leaves the open group running and is only logged.
    if (panel == _currentPanel) return StopGroup();
    _logger.Warning(fmt::format("cannot stop {} group, current {}", NameOf(panel), NameOf(_currentPanel)));
}

void GamePerformanceManager::StartRecording(const std::string& name, Stage stage) {
    if (!UseAndroidPerformanceTuner) return;
    LogVerbose("start record: " + name);
    if (name.empty()) return _logger.Warning("cannot record invalid asset");
    // StopRecording returns true when the name was still recording; the old recording is stopped
    // before its entry is overwritten, so its handle is not lost.
    if (StopRecording(name)) _logger.Warning("asset " + name + " already recorded, restarting");
    _loadingResults[name] = _tuner.StartRecording({}, Annotation(stage));
}

void GamePerformanceManager::FinishRecording(const std::string& name) {
    if (!UseAndroidPerformanceTuner) return;
    LogVerbose("finish record: " + name);
    if (name.empty()) return _logger.Warning("cannot finish record invalid asset");
    if (!StopRecording(name)) _logger.Warning("cannot find result to stop " + name);
}

// Clears both members, so a second call in a row stops nothing in the tuner.
void GamePerformanceManager::StopGroup() {
    if (const auto group = std::exchange(_groupResult, std::nullopt)) _tuner.StopGroup(*group);
    _currentPanel = Panel::None;
}

bool GamePerformanceManager::StopRecording(const std::string& name) {
    // extract takes the entry out of the map, so a recording is stopped once; an unknown name
    // gives an empty node, and the result is false.
    const auto recording = _loadingResults.extract(name);
    if (recording) _tuner.StopRecording(recording.mapped());
    return !recording.empty();
}

std::string GamePerformanceManager::Annotation(Stage stage) const {
    return fmt::format("scene {}, stage {}, panel {}", NameOf(Scene::AssetsScenesMain), NameOf(stage),
                       NameOf(_currentPanel));
}

void GamePerformanceManager::LogVerbose(std::string_view text) const {
    if (VerboseLogging && DevTools::Enabled) _logger.Info(text);
}

}  // namespace Velmora
