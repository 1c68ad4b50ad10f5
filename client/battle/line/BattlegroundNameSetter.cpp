#include "client/battle/line/BattlegroundNameSetter.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<BattlegroundNameSetter> registered;

void BattlegroundNameSetter::Setup(int placeIndex) {
    _battlegroundName->Setup(_translationTagPrefix + "_" + std::to_string(placeIndex));
    _battlegroundName->SetText();
}

}  // namespace Velmora
