#pragma once
#include "client/shell/panels/PanelType.h"
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {
class GenericTimerBehaviour;
class MultiSwitch;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

namespace Bridge {
class Battle;
}
class GuildPair;

// One guild battle in a list, with the player's guild on the left. It goes from "upcoming" to "running" by itself; to
// "ended" only with the next Setup.
class BattleSlot : public Component {
public:
    void Setup(std::shared_ptr<const Bridge::Battle> battle, Callback<> onTimerEnded = {});  // never null
    void UpdateBattleState();
    void EnterBattle();

protected:
    enum class BattleState { Upcoming, Running, Ended };

    virtual PanelType PreviewType() const { return PanelType::BattlePreview; }
    virtual void ShowHeadline(TextSetter& headline, const Bridge::Battle& battle);
    virtual void ShowState(BattleState state);

private:
    Ref<GuildPair> _guilds = Field("_guilds");
    Ref<TextSetter> _skirmishNumber = Field("_skirmishNumber");         // the headline
    Ref<TextSetter> _skirmishTime = Field("_skirmishTime");             // start and end
    Ref<GenericTimerBehaviour> _endTimer = Field("_endTimer");          // counts to the start
    Ref<MultiSwitch> _battleStateSwitch = Field("_battleStateSwitch");  // upcoming, running, ended

    std::shared_ptr<const Bridge::Battle> _battle;
    bool _isItMyBattle = false;
};

}  // namespace Velmora
