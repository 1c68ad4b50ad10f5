#pragma once
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// One count of a history, lit when it is above 0. Either part may be missing.
struct HistoryNumber {
    void Show(std::int64_t count) const {
        if (Text) Text->SetText(count);
        if (Switch) Switch->SetState(count > 0);
    }

    Ref<TextSetter> Text;
    Ref<MultiSwitch> Switch;
};

}  // namespace Velmora
