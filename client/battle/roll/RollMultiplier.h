#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {
class MultiSwitch;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

// The step after `index`, or the first one when there is none or its `requiredEnergy` is lacking. Steps up to
// `maxForcedIndex` need no energy.
int NextMultiplierIndex(int index, std::optional<int> maxForcedIndex, std::int64_t energy, int requiredEnergy,
                        int stepsCount);

// The button with which the player chooses how many times a roll counts. The choice is kept on the device.
class RollMultiplier : public Component {
public:
    int GetMultiplier() const { return ValueAt(_index); }
    int GetMaxMultiplier() const { return ValueAt(_maxIndex); }
    int GetRequiredEnergy(int index) const;
    int GetMaxMultiplierIndex() const;  // that the player's energy allows now

    void SaveMultiplier(bool isAuto);  // while auto mode lasts, the best step of this moment stays selectable
    void Next();

    void SetupTooltip();  // tells of a better step that has come within reach
    void ChangeTooltipState(bool isShown);

protected:
    void OnEnable() override;

private:
    int ValueAt(int index) const;

    Ref<TextSetter> _number = Field("_number");
    Ref<MultiSwitch> _tooltipSwitch = Field("_tooltipSwitch");
    Ref<TextSetter> _tooltip = Field("_tooltip");
    std::vector<int> _values = Field("_values");
    std::vector<int> _energy = Field("_energy");  // that each of them needs

    int _index = 0;
    std::optional<int> _maxForcedIndex;
    int _maxIndex = 0, _showedIndex = 0;
    Latest _hiding;
};

}  // namespace Velmora
