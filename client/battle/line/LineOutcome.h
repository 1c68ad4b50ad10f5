#pragma once
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

class GuildBanner;

// Says to which guild a line has gone. Its template is Widgets/Battle/LineOutcome.
class LineOutcome : public Component {
public:
    void Setup(int lineIndex, std::int64_t winnerId);  // guild 0: to neither

private:
    Ref<TextSetter> _outpost = Field("_outpost");
    Ref<MultiSwitch> _hasWinner = Field("_hasWinner");
    Ref<GuildBanner> _banner = Field("_banner");
    Ref<Label> _winner = Field("_winner");
};

}  // namespace Velmora
