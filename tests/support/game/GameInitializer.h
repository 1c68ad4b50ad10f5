#pragma once
#include "framework/net/storage/JsonFileLocalDataStorage.h"
#include "game/runtime/Game.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Velmora {

// The framework and the game, built in the order of the real start-up. No screens, and nobody starts it.
class GameInitializer : public TestInitializer {
protected:
    void Initialize() override {
        TessaneInitializer::Initialize();
        _storage.emplace(*Services::Core(), "VL", "local_data/storage.dat");
        _game.emplace().Initialize(*_storage);
    }

    std::optional<JsonFileLocalDataStorage> _storage;
    std::optional<Game> _game;
};

}  // namespace Velmora
