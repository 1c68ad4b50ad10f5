#include "client/battle/scene/BattleEmojiPresenter.h"

#include "client/battle/emoji/EmojiSlot.h"
#include "client/battle/emoji/PlayerEmojisService.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<BattleEmojiPresenter> registered;

void BattleEmojiPresenter::Setup(std::int64_t playerId, std::int64_t battleId, int lineNo) {
    // Plates change hands when one fighter overtakes another, and the emoji is not the newcomer's.
    if (std::exchange(_playerId, playerId) != playerId) _emojiStateSwitch->SetState(false);
    _battleId = battleId;
    _lineNo = lineNo;
}

void BattleEmojiPresenter::OnEnable() {
    _emojiStateSwitch->SetState(false);
    Listen<EmojiSentInBattleEvent>(&BattleEmojiPresenter::OnEmojiSent);
}

void BattleEmojiPresenter::OnEmojiSent(const EmojiSentInBattleEvent& emoji) {
    const bool isHere = (_battleId == 0 || _battleId == emoji.BattleId) && (_lineNo == 0 || _lineNo == emoji.LineNo);
    if (isHere && emoji.PlayerId == _playerId && emoji.EmojiSkinId != 0)
        _emojiSlot->Setup(emoji.EmojiSkinId, LateUntilDisabled(&BattleEmojiPresenter::Show));
}

void BattleEmojiPresenter::Show() {
    _emojiStateSwitch->SetState(true);
    const float seconds = GameServices::GetService<PlayerEmojisService>()->EmojiDisplayConfig().Duration;
    RunUntilDisabled(_hiding, AfterRealSeconds(seconds, [this] { _emojiStateSwitch->SetState(false); }));
}

}  // namespace Velmora
