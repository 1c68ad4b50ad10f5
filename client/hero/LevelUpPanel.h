#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shell/stats/FlyIn.h"

namespace Tessane {
class DynamicProgressBar;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

namespace Bridge {
class LevelUpRewards;
}
class EnergyItem;
class GemItem;
class HeroRenderer;

// Celebrates a new level: what has grown, and what it gives. The top bar gets the energy and the gems on Collect.
class LevelUpPanel : public GamePanel {
public:
    struct Config {
        const Bridge::LevelUpRewards* Rewards = nullptr;  // in the model's root
        Callback<> OnClose = {};
    };
    PanelType Type() const override { return PanelType::LevelUp; }
    void Setup(const PanelConfig& config, int tabIndex) override;

    // Holds the energy and the gems of that update back from the top bar, until this screen opens.
    static void WaitForUpdate(int updateNumber);

    // The show animation calls these two.
    void Train();          // fills counter and bar up to where the player is in the new level
    void ChangeEmotion();  // makes the hero glad
    void Collect();

protected:
    void OnDisable() override { _gains.Release(); }

private:
    Ref<DynamicProgressBar> _progressBar = Field("_progressBar");
    Ref<TextSetter> _gold = Field("_gold");  // the experience, and the size of the level
    Ref<TextSetter> _level = Field("_level");
    Ref<TextSetter> _attack = Field("_attack"), _attackAdd = Field("_attackAdd");
    Ref<TextSetter> _crit = Field("_crit"), _critAdd = Field("_critAdd");
    Ref<GemItem> _gemItem = Field("_gemItem");
    Ref<EnergyItem> _energyItem = Field("_energyItem");
    Ref<SceneObject> _energyAnimationStart = Field("_energyAnimationStart");
    Ref<SceneObject> _gemsAnimationStart = Field("_gemsAnimationStart");
    Ref<HeroRenderer> _heroRenderer = Field("_heroRenderer", Optional);

    Callback<> _onClose;
    FlyIn _gains;
    Latest _counting;
};

}  // namespace Velmora
