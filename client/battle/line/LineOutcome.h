#pragma once
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

class GuildBanner;

// Says to which guild a line has gone, or that its battle is no longer known. Its template is
// Widgets/Battle/LineOutcome.
class LineOutcome : public Component {
public:
    void Setup(int lineIndex, std::int64_t winnerId);  // guild 0: to neither
    void SetupForgotten() { _result->SetState(Result::Forgotten); }

private:
    enum class Result { Draw, Won, Forgotten };

    Ref<MultiSwitch> _result = Field("_result");
    Ref<TextSetter> _outpost = Field("_outpost");
    Ref<GuildBanner> _banner = Field("_banner");
    Ref<Label> _winner = Field("_winner");
};

}  // namespace Velmora
