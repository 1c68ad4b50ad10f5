#include "client/battle/scene/Location.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/core/utils/RomanNumerals.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<Location> registered;

int Location::PointsOfLine(int lineIndex) {
    const auto data = GameServices::Data();
    return data && data->Setup.Present() ? data->Setup.GetLinePoints(lineIndex) : 0;
}

void Location::Setup(int lineIndex) {
    _linePoints->SetText(std::to_string(PointsOfLine(lineIndex)));
    _lineNumber->SetText(RomanNumerals::ToRoman(lineIndex < 0 ? 0 : lineIndex + 1u));
}

}  // namespace Velmora
