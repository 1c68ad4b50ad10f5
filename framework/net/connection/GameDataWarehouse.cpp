/*
 * Collects the server's responses and applies them to the shared root once per tick. Tick reads
 * all documents in the order they came, raises the changed members on the events hub and then
 * calls back for each document that brought something or failed. Update numbers noted before a
 * step tell afterwards, through ChangedSince, what that step changed.
 */
#include "framework/net/connection/GameDataWarehouse.h"

#include "framework/core/ServiceLocator.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "framework/net/connection/GameState.h"

namespace Tessane {

namespace {

std::string TypesOf(const std::vector<Mirror::Changed>& changes) {
    std::string types;
    for (const auto& changed : changes) types += (types.empty() ? "" : "\n") + FullNameOf(changed.Type);
    return types;
}

// What one document throws must not cost the others of its tick.
bool Succeeds(const ILogger& logger, const auto& step) {
    try {
        step();
        return true;
    } catch (...) {
        logger.Exception(std::current_exception());
        return false;
    }
}

}  // namespace

GameDataWarehouse::GameDataWarehouse(const ILogger& logger, Callback<NetworkResponseArrived> onResponseArrived,
                                     IDataUpdateListener* dataUpdateListener, std::shared_ptr<Model::Root> data)
    : Data(std::move(data)),
      _logger(logger.GetWrapper("DATA")),
      _onResponseArrived(std::move(onResponseArrived)),
      _dataUpdateListener(dataUpdateListener) {
    Services::Core()->AddTicker(this);
}

GameDataWarehouse::~GameDataWarehouse() {
    // At the end of the program the services may be gone before the warehouse.
    if (Services::Initialized()) Services::Core()->RemoveTicker(this);
}

void GameDataWarehouse::Tick() {
    if (_responses.empty()) return;
    const int updateNumberBefore = Data->UpdateNumber();
    std::vector<NetworkResponseArrived> completions;
    // The queue is emptied before the loop, so a response that comes in meanwhile waits for the
    // next tick and does not disturb the iteration.
    for (const NetworkResponse& response : std::exchange(_responses, {}))
        for (const Document& update : response.DataUpdates)
            if (const auto arrived = HandleSingleDataUpdate(update)) completions.push_back(*arrived);

    AnnounceChangesSince(updateNumberBefore);
    for (const NetworkResponseArrived& arrived : completions) _onResponseArrived(arrived);
}

std::optional<NetworkResponseArrived> GameDataWarehouse::HandleSingleDataUpdate(const Document& update) {
    Model::Root& root = *Data;
    // The listener sees the document while the root still has its old values. If it throws, that
    // is logged and the update goes on.
    if (_dataUpdateListener) Succeeds(_logger, [&] { _dataUpdateListener->OnDataUpdate(update, root); });
    const int updateNumberBefore = root.UpdateNumber();
    // A sender that hears of a success relies on the whole answer being in the root.
    if (!Succeeds(_logger, [&] { root.Update(update); }))
        return NetworkResponseArrived{.ReqId = update.Root()["req_id"].As<int>(), .Success = false};
    // A document that changed nothing is not reported, not even as a success.
    if (root.ChangedSince(updateNumberBefore).empty()) return std::nullopt;

    // The members keep their values, so an old error is still there.
    NetworkResponseArrived arrived;
    if (root.Error.CameWith(root) && !root.Error.Value.empty()) {
        _logger.Error("game error: " + root.Error.Value);
        RiseGameState<GameStateCritical>(root.Error.Value);
        arrived.Success = false;
    }
    if (root.ServerInfo.CameWith(root) && !root.ServerInfo.Value.empty()) {
        _logger.Info("server message: " + root.ServerInfo.Value);
        Services::Core()->EventsHub.Rise(ErrorEventData{root.ServerInfo.Value});
        arrived.Success = false;
    }
    // Without a positive id the answer keeps 0 and counts as a push.
    if (root.ReqId.CameWith(root) && root.ReqId.Value > 0) arrived.ReqId = root.ReqId.Value;
    return arrived;
}

void GameDataWarehouse::AnnounceChangesSince(int updateNumber) const {
    const std::vector<Mirror::Changed> changes = Data->ChangedSince(updateNumber);
    if (_logger.IsOn()) _logger.Info("types:\n" + TypesOf(changes));
    std::vector<AnyEvent> events;
    events.reserve(changes.size());
    // Each pointer leads to one member but shares ownership of the whole root, so the root lives
    // as long as any event does.
    for (const auto& [type, member] : changes) events.emplace_back(type, std::shared_ptr<const void>(Data, member));
    Services::Core()->EventsHub.Rise(std::move(events));
}

}  // namespace Tessane
