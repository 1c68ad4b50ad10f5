#pragma once
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// The name of the tournament in which a battle is fought. Its template is Widgets/Tournament/Name.
class TournamentName : public Component {
public:
    void Setup(std::int64_t battleId);

protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<TextSetter> _text = Field("_text");
    std::int64_t _battleId = 0;
};

}  // namespace Velmora
