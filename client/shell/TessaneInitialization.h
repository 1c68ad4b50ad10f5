#pragma once
#include "framework/core/TessaneInitializer.h"
#include "framework/net/storage/JsonFileLocalDataStorage.h"
#include "game/runtime/Game.h"

namespace Velmora {

// The first component of each product's scene: the game begins here.
class TessaneInitialization final : public TessaneInitializer {
protected:
    std::string GameVersion() const override;
    void Initialize() override;
    void OnStart() override;

private:
    // They end in reverse, and both before the framework, which the base class holds.
    std::optional<JsonFileLocalDataStorage> _storage;
    std::optional<Game> _game;
};

}  // namespace Velmora
