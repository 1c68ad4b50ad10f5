#pragma once
#include "client/shell/start/Localization.h"
#include "framework/core/TessaneInitializer.h"
#include "framework/net/storage/JsonFileLocalDataStorage.h"
#include "game/runtime/Game.h"
#include "game/runtime/GameSettings.h"
#include "services/telemetry/GamePerformanceManager.h"

namespace Velmora {

// The first component of each product's scene: the game begins here.
class TessaneInitialization final : public TessaneInitializer {
protected:
    std::string GameVersion() const override;
    void Initialize() override;
    void OnStart() override;

private:
    struct SettingsService : Owner, GameSettings {
        explicit SettingsService(const GameSettings& settings) : GameSettings(settings) {}
    };

    std::shared_ptr<const GameSettings> _gameSettings = Field("_gameSettings");

    // They end in reverse order, and all before the framework, which the base class holds.
    std::optional<Localization> _localization;
    std::optional<JsonFileLocalDataStorage> _storage;
    std::optional<Game> _game;
    std::optional<SettingsService> _settingsService;
    GamePerformanceManager _gamePerformanceManager;
};

}  // namespace Velmora
