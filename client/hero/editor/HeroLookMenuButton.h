#pragma once
#include "engine/base/Namespaces.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/player/SkinType.h"

namespace Velmora {

// A tab of the look editor, on the object of its button. Its badge shows while one of its kinds has a new item.
class HeroLookMenuButton : public Component {
public:
    const std::vector<SkinType>& Element() const { return _elements; }
    void MarkSelected(bool isSelected) { _selectedSwitch->SetState(isSelected); }
    void RefreshBadge();

private:
    void OnEnable() override;

    std::vector<SkinType> _elements = Field("_elements");
    Ref<MultiSwitch> _selectedSwitch = Field("_selectedSwitch");
    Ref<MultiSwitch> _badge = Field("_badge");
};

}  // namespace Velmora
