#pragma once
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// Names the place where a line is fought: the text of the tag "<prefix>_<line index>".
class BattlegroundNameSetter : public Component {
public:
    void Setup(int placeIndex);

private:
    Ref<TextSetter> _battlegroundName = Field("_battlegroundName", SameObject);
    std::string _translationTagPrefix = Field("_translationTagPrefix");
};

}  // namespace Velmora
