#pragma once
#include "framework/core/log/ILogger.h"
#include "framework/net/connection/IDataUpdateListener.h"

#include <optional>

namespace Tessane {
class EventsHub;
}

namespace Velmora {

// Raises a BattleActionEventData for each update of the watched battle, and for each that carries the player and no
// lines. Only the first battle in an update counts, and only its first line: if that is not watched, nothing is raised.
class BattleDataHandler final : public IDataUpdateListener {
public:
    // Either may be null; otherwise it must outlive the handler.
    BattleDataHandler(const ILogger* logger, EventsHub* eventsHub);

    // Holds until the next of these calls. Battle 0 switches the handler off.
    void ListenToBattle(std::int64_t battleId, int lineIndex);
    void ListenToBattleAllLines(std::int64_t battleId);

    // A roll now waits for its answer. The wait ends with an update that brings a battle and the player's id, or with
    // one of the two calls below. The answer to another request, such as an earlier roll, is shown at once and does not
    // end the wait.
    void BattleMoveSent(int requestId);
    void BattleMoveFailed(int requestId);  // it was refused or lost; does nothing while another roll is waited for
    void ClearPreviousMoveRequestId();

    // `originalData` is a Bridge::Root.
    void OnDataUpdate(const Document& updatedData, const Tessane::Model::Root& originalData) override;

private:
    void LogRequestIds(std::string_view occasion) const;

    const LoggerWrapper _logger;
    EventsHub* const _eventsHub;
    int _battleMoveRequestId = 0;      // of the last roll sent
    int _prevBattleMoveRequestId = 0;  // of the last roll answered
    std::int64_t _battleId = 0;
    std::optional<int> _lineIndex;  // absent: all lines
};

}  // namespace Velmora
