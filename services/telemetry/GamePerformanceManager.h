#pragma once
#include "engine/platform/Device.h"
#include "engine/scene/Owner.h"
#include "framework/core/Services.h"
#include "services/platform/LoadingTelemetry.h"

#include <map>
#include <optional>
#include <string>

namespace Velmora {

// The service that measures loading. The time of the run's first loading screen goes to our server with the next
// request; groups and recordings go to the platform's telemetry, if that is switched on.
class GamePerformanceManager final : public Owner {
public:
    // ---- What groups and recordings are annotated with
    enum class Scene { Invalid, AssetsScenesMain, AssetsScenesDev, AssetsScenesTestHeroesrendertest };
    friend constexpr std::string_view NamesOf(Scene) {
        return "Invalid AssetsScenesMain AssetsScenesDev AssetsScenesTestHeroesrendertest";
    }
    enum class Stage { Invalid, None, Analytics, Network, Instantiate, Enable };
    friend constexpr std::string_view NamesOf(Stage) { return "Invalid None Analytics Network Instantiate Enable"; }
    enum class Panel { Invalid, None, Loading, Battle };
    friend constexpr std::string_view NamesOf(Panel) { return "Invalid None Loading Battle"; }

    Routine Initialize();

    void BeginGameLoading();  // each time the loading screen is switched on
    void EndGameLoading();    // once for each BeginGameLoading
    void BeginBattleLoading(bool panelInCache);
    void EndBattleLoading();

    // One group is open at a time, and any number of recordings.
    void StartGroup(Panel panel, LoadingTelemetry::LoadingState state, std::optional<NetworkReachability> reachability);
    void FinishGroup(Panel panel);
    void StartRecording(const std::string& name, Stage stage);
    void FinishRecording(const std::string& name);

    bool UseAndroidPerformanceTuner = false;  // without it groups and recordings do nothing
    bool VerboseLogging = false;              // in developer builds

private:
    void StopGroup();
    bool StopRecording(const std::string& name);  // false when there is none
    std::string Annotation(Stage stage) const;
    void LogVerbose(std::string_view text) const;

    const LoggerWrapper _logger = Services::Log("ANDROID_PERF_TUNER");
    LoadingTelemetry _tuner;
    Panel _currentPanel = Panel::None;
    std::optional<LoadingTelemetry::Handle> _groupResult;
    std::map<std::string, LoadingTelemetry::Handle> _loadingResults;
    std::optional<double> _gameLoadingStart;  // seconds since start-up
};

}  // namespace Velmora
