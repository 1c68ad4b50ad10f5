#pragma once
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

namespace Bridge {
class Battle;
}

// One marker for each line of a battle, which tells how the line stands.
class BattlePreviewBackgroundController : public Component {
public:
    // Whatever the names say, Skirmish marks the line that ends next, and Ongoing those that end after it. A draw
    // counts as lost.
    enum class LineStatus { Skirmish, Lost, Won, Ongoing };

    void Setup(std::shared_ptr<const Bridge::Battle> battle);  // does nothing without one, or without a guild

protected:
    void OnEnable() override;

private:
    void UpdateLines();
    LineStatus StatusOf(int line) const;
    void AwaitLivePhase();
    Routine UpdateLinesAt(std::int64_t timestamp);

    std::vector<Ref<MultiSwitch>> _lineSwitches = Field("_lineSwitches");

    std::shared_ptr<const Bridge::Battle> _battle;
    std::int64_t _myGuildId = 0;
    Latest _livePhase;
};

}  // namespace Velmora
