#include "client/battle/line/LineOutcome.h"

#include "client/guild/widgets/GuildBanner.h"
#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/core/utils/RomanNumerals.h"

namespace Velmora {

static const Registered<LineOutcome> registered;

void LineOutcome::Setup(int lineIndex, std::int64_t winnerId) {
    _outpost->SetText(RomanNumerals::ToRoman(lineIndex + 1u));
    _result->SetState(winnerId == 0 ? Result::Draw : Result::Won);
    if (winnerId == 0) return;
    const auto guild = KnownGuild(winnerId);
    _winner->SetText(guild ? guild->Name.Value : "");
    _banner->Setup(winnerId);
}

}  // namespace Velmora
