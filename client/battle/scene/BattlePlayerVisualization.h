#pragma once
#include "client/battle/scene/BattleHeroAnimator.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

class BattleEmojiPresenter;
class BattleHeroFollower;
class UserAvatar;

// The plate over a hero. The player's own never runs ahead of the score bar: it leaves out what the screen holds back.
class BattlePlayerVisualization : public Component {
public:
    void Setup(const BattleData::Fighter* fighter, Ref<BattleHeroAnimator> hero);  // hidden without either
    bool IsVisible() const { return _hero && _hero->IsVisible(); }
    std::int64_t FighterId() const { return _fighterId; }  // 0: it is hidden

    // Call it in each frame. The plate fades while it lies on the face or the plate of one of these runners.
    void GiveWayTo(const std::vector<Ref<BattlePlayerVisualization>>& runners);
    bool IsRunning() const { return _hero && _hero->IsAway(); }

private:
    Ref<TextSetter> _name = Field("_name"), _score = Field("_score"), _place = Field("_place", Optional);
    Ref<UserAvatar> _userAvatar = Field("_userAvatar");
    Ref<BattleHeroFollower> _follower = Field("_follower", SameObject);
    Ref<MultiSwitch> _myHero = Field("_myHero", Optional);
    Ref<CanvasGroup> _group = Field("_group", SameObject);
    float _frontRowScale = Field("_frontRowScale", 0.28f);  // of a hero whose plate has its full size
    Ref<BattleEmojiPresenter> _emojiPresenter = Field("_emojiPresenter");
    Ref<BattleHeroAnimator> _hero;
    std::int64_t _fighterId = 0;
};

}  // namespace Velmora
