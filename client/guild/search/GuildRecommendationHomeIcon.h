#pragma once
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// On the home screen while the server recommends a guild. Its template is Widgets/Guild/RecommendationIcon.
class GuildRecommendationHomeIcon : public Component {
public:
    void Open();

protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<MultiSwitch> _switch = Field("_switch", SameObject);
    Ref<MultiSwitch> _badge = Field("_badge");
};

}  // namespace Velmora
