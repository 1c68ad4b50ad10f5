#pragma once
#include "framework/core/TessaneInitializer.h"
#include "framework/net/connection/GameNetworkClient.h"
#include "framework/net/storage/JsonFileLocalDataStorage.h"

namespace Velmora {

// The first component of each product's scene: the game begins here.
class TessaneInitialization final : public TessaneInitializer {
public:
    GameNetworkClient& NetworkClient() { return _networkClient.value(); }  // once it is awake

protected:
    std::string GameVersion() const override;
    void Initialize() override;
    void OnStart() override;

private:
    std::optional<JsonFileLocalDataStorage> _storage;
    std::optional<GameNetworkClient> _networkClient;
};

}  // namespace Velmora
