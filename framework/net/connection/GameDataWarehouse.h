#pragma once
#include "engine/scene/Callback.h"
#include "framework/core/IMainThreadTicker.h"
#include "framework/net/connection/IDataUpdateListener.h"
#include "framework/net/connection/Root.h"
#include "framework/net/transport/NetworkResponse.h"

namespace Tessane {

struct NetworkResponseArrived {
    int ReqId = 0;  // 0: a push
    bool Success = true;
};

// Reads what the server has sent into the root, and tells of it. A ticker as long as it lives. Main thread only.
class GameDataWarehouse final : public IMainThreadTicker {
public:
    // The listener may be null; otherwise it must outlive the warehouse.
    GameDataWarehouse(const ILogger& logger, Callback<NetworkResponseArrived> onResponseArrived,
                      IDataUpdateListener* dataUpdateListener, std::shared_ptr<Model::Root> data);
    GameDataWarehouse(const GameDataWarehouse&) = delete;
    ~GameDataWarehouse() override;

    void OnNetworkDataReceived(NetworkResponse response) { _responses.push_back(std::move(response)); }

    // Reads all that has come, raises each changed member of the root once on the events hub, and then reports each
    // document that held anything. The hub delivers later, so a request's sender hears before any listener does.
    void Tick() override;

    const std::shared_ptr<Model::Root> Data;

private:
    std::optional<NetworkResponseArrived> HandleSingleDataUpdate(const Document& update);
    void AnnounceChangesSince(int updateNumber) const;

    const LoggerWrapper _logger;
    const Callback<NetworkResponseArrived> _onResponseArrived;
    IDataUpdateListener* const _dataUpdateListener;
    std::vector<NetworkResponse> _responses;
};

}  // namespace Tessane
