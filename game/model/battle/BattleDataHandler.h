#pragma once
#include "framework/core/log/ILogger.h"
#include "framework/net/connection/IDataUpdateListener.h"

#include <optional>

namespace Tessane {
class EventsHub;
}

namespace Velmora {

// Raises a BattleActionEventData for each update of the watched battle, and for each that carries the player and no
// lines. An update is judged by its first battle and that one's first line: if they are not watched, it raises nothing.
class BattleDataHandler final : public IDataUpdateListener {
public:
    // Either may be null; otherwise it must outlive the handler.
    BattleDataHandler(const ILogger* logger, EventsHub* eventsHub);

    // Holds until the next of these calls. Battle 0 switches the handler off.
    void ListenToBattle(std::int64_t battleId, int lineIndex);
    void ListenToBattleAllLines(std::int64_t battleId);

    // From here a roll awaits its answer: until an update brings a battle and the player's id, or the wait is called
    // off. What answers another request, such as an earlier roll, leaves the wait alone, and is shown at once.
    void BattleMoveSent(int requestId);
    void BattleMoveFailed(int requestId);  // refused or lost: calls the wait for this very roll off
    void ClearPreviousMoveRequestId();

    void OnDataUpdate(const Document& updatedData,
                      const Tessane::Model::Root& originalData) override;  // a Bridge::Root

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
