#pragma once
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

class EmojiSlot;
struct EmojiSentInBattleEvent;

// Shows for a while the emoji that one player has sent on a line.
class BattleEmojiPresenter : public Component {
public:
    void Setup(std::int64_t playerId, std::int64_t battleId, int lineNo);  // battle 0 and line 0 stand for any

protected:
    void OnEnable() override;

private:
    void OnEmojiSent(const EmojiSentInBattleEvent& emoji);
    void Show();

    Ref<EmojiSlot> _emojiSlot = Field("_emojiSlot");
    Ref<MultiSwitch> _emojiStateSwitch = Field("_emojiStateSwitch", SameObject);
    std::int64_t _playerId = 0, _battleId = 0;
    int _lineNo = 0;
    Latest _hiding;
};

}  // namespace Velmora
