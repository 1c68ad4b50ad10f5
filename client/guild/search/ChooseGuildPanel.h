#pragma once
#include "client/guild/search/ChooseGuildSlot.h"
#include "client/shell/panels/GamePanel.h"
#include "client/tutorial/TutorialTag.h"
#include "engine/motion/Animator.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// The older choice of a first guild: a few banners of guilds with room. A tap on one joins it.
class ChooseGuildPanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::ChooseGuildPanel; }
    void RequestRefreshedData() override;
    void OnAnimationEnd();  // of the clip that "close" starts

protected:
    void OnEnable() override;

private:
    void Refresh();
    void OnClick(std::int64_t guildId);
    void OnAnswer(bool hasJoined);

    std::vector<Ref<ChooseGuildSlot>> _slots = Field("_slots");
    Ref<Animator> _animator = Field("_animator", SameObject);
    Ref<MultiSwitch> _blocker = Field("_blocker");
    Ref<TutorialTag> _tutorialTag = Field("_tutorialTag", SameObject);

    std::int64_t _guildToJoin = 0;
};

}  // namespace Velmora
