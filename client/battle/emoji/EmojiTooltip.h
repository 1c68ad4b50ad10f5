#pragma once
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// The emojis that the player may send on a line: the texts that they own, and their set. It closes when one is sent.
class EmojiTooltip : public Component {
public:
    void Setup(std::int64_t battleId, int lineNo);
    void ToggleVisibilityState() { _visibleSwitch->SetState(_visibleSwitch->State() <= 0); }
    void CloseTooltip() { _visibleSwitch->SetState(false); }

protected:
    void OnEnable() override;
    void OnDisable() override { CloseTooltip(); }

private:
    Ref<MultiSwitch> _visibleSwitch = Field("_visibleSwitch");
    Ref<Slots> _graphicEmojiSlots = Field("_graphicEmojiSlots"), _textEmojiSlots = Field("_textEmojiSlots");
};

}  // namespace Velmora
