#pragma once
#include "client/hero/figure/MaterialColorSetter.h"
#include "framework/assets/AssetImage.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/player/PlayerMount.h"

namespace Velmora {

// Kestrow's heroes don't ride: a badge shows the mount, and its colour the kind of its bonus.
class SkarrowMount : public Component {
public:
    enum class MountType { None, Attack, Gift };

    void Setup(const Bridge::PlayerMount& mount);  // one that is absent or has ended counts as none
    MountType Type() const { return _type; }

private:
    Ref<MultiSwitch> _mountTypeSwitch = Field("_mountTypeSwitch");
    Ref<AssetImage> _preview = Field("_preview", Optional);
    Ref<MaterialColorSetter> _battleHeroHighlight = Field("_battleHeroHighlight", Optional);
    MountType _type = MountType::None;
};

}  // namespace Velmora
