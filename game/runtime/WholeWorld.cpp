#include "game/runtime/WholeWorld.h"

#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"

#include <utility>

namespace Velmora {

void WholeWorld::ExpectFrom(int requestId, bool namesAllBattles) {
    ExpectPartFrom(requestId, [=, this](bool isWhole) { MarkWorld(isWhole, namesAllBattles); });
}

void WholeWorld::ExpectPartFrom(int requestId, Mark mark) { _expected[requestId] = std::move(mark); }

void WholeWorld::End() {
    if (const Mark mark = std::exchange(_marked, {})) mark(false);
}

void WholeWorld::OnDataUpdate(const Document& updatedData, const Model::Root& originalData) {
    End();
    const int answered = updatedData.Root()["req_id"].As<int>();
    if (const auto expected = _expected.find(answered); expected != _expected.end()) {
        _marked = std::move(expected->second);
        _marked(true);
    }
    // Answers come in the order of the questions, so those to earlier ones are lost.
    _expected.erase(_expected.begin(), _expected.upper_bound(answered));
    _next.OnDataUpdate(updatedData, originalData);
}

void WholeWorld::MarkWorld(bool isWhole, bool namesAllBattles) {
    _data.BattleLog.MarkAllBattleFightersDirty(isWhole);
    _data.Guilds.MarkAllGuildMembersDirty(isWhole);
    if (IsAnyTutorialActive()) return;  // it makes up a choice of gifts and battles of its own
    _data.BattleLog.ClearWhenKeysAreDifferentOnce = isWhole && namesAllBattles;
    if (isWhole) _data.GiftSelect.Clear();  // a gift may have been sent, though the answer was lost
}

}  // namespace Velmora
