#include "game/runtime/WholeWorld.h"

#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"

namespace Velmora {

void WholeWorld::ExpectFrom(int requestId, bool namesAllBattles) {
    _requestId = requestId;
    _namesAllBattles = namesAllBattles;
}

void WholeWorld::End() {
    _requestId = 0;
    Mark(false);
}

void WholeWorld::OnDataUpdate(const Document& updatedData, const Model::Root& originalData) {
    Mark(_requestId != 0 && updatedData.Root()["req_id"].As<int>() == _requestId);
    _next.OnDataUpdate(updatedData, originalData);
}

void WholeWorld::Mark(bool isWhole) {
    if (std::exchange(_isMarked, isWhole) == isWhole) return;
    _data.BattleLog.MarkAllBattleFightersDirty(isWhole);
    _data.Guilds.MarkAllGuildMembersDirty(isWhole);
    if (IsAnyTutorialActive()) return;  // it makes up a choice of gifts and battles of its own
    _data.BattleLog.ClearWhenKeysAreDifferentOnce = isWhole && _namesAllBattles;
    if (isWhole) _data.GiftSelect.Clear();  // a gift may have been sent, though the answer was lost
}

}  // namespace Velmora
