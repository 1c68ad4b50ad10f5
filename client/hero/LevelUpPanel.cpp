/*
 * Shows what a new level brought and how far the player is into it. Setup puts counter and bar at
 * zero and holds the new energy and gems back from the top bar. Train then runs the counter and
 * the bar up together, and Collect lets the gains go, tells the server and closes the panel.
 */
#include "client/hero/LevelUpPanel.h"

#include "client/hero/figure/HeroRenderer.h"
#include "client/shell/GameServices.h"
#include "client/shell/rewards/ItemViews.h"
#include "client/shell/stats/StatEvents.h"
#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"
#include "framework/ui/bars/DynamicProgressBar.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

constexpr float TrainSeconds = 1;

const Registered<LevelUpPanel> registered{{"Train", &LevelUpPanel::Train},
                                          {"ChangeEmotion", &LevelUpPanel::ChangeEmotion},
                                          {"Collect", &LevelUpPanel::Collect}};

struct LevelProgress {
    std::int64_t Level = 0;
    float Xp = 0, Size = 0;  // since the level's start
};

LevelProgress ProgressOfPlayer() {
    const auto data = GameServices::Data();
    // Without data all values are zero, and Train allows for a size of 0.
    if (!data) return {};
    const Bridge::Player& player = data->Player;
    // Experience is counted across levels, so the level's start is taken off both values. With
    // 1200 points, a start at 1000 and the next level at 1500, Xp is 200 and Size is 500.
    const std::int64_t levelStart = player.XpForCurrentLevel.Value;
    return {.Level = player.Level.Value,
            .Xp = static_cast<float>(player.Xp.Value - levelStart),
            .Size = static_cast<float>(player.XpForNextLevel.Value - levelStart)};
}

void ShowChange(Bridge::LevelUpStatChange change, TextSetter& before, TextSetter& gain) {
    before.SetText(change.Previous);
    // A stat that went from 40 to 46 shows 40 and a gain of 6.
    gain.SetText(change.Current - change.Previous);
}

}  // namespace

void LevelUpPanel::Setup(const PanelConfig& config, int /*tabIndex*/) {
    const Config& own = config.As<Config>();
    const Bridge::LevelUpRewards none;
    const Bridge::LevelUpRewards& rewards = own.Rewards ? *own.Rewards : none;
    _onClose = own.OnClose;
    _heroRenderer->SetupEmotion(AvatarEmotion::Normal);

    const LevelProgress progress = ProgressOfPlayer();
    // A count still running from an earlier Train would overwrite the zero that is set below.
    _counting.Stop();
    _level->SetText(progress.Level);
    _gold->SetText(0, progress.Size);
    _progressBar->SetupValue(0, /*animate=*/false);

    ShowChange(rewards.Attack.Value, *_attack, *_attackAdd);
    ShowChange(rewards.Crit.Value, *_crit, *_critAdd);
    const GemItemConfig gems(rewards.Gems.Value);
    const EnergyItemConfig energy(rewards.Energy.Value);
    _gemItem->Setup(&gems);
    _energyItem->Setup(&energy);

    // Collect releases these two; if the panel is disabled before that, OnDisable does.
    _gains.Hold({Stat::Energy, Stat::Gems}, rewards.UpdateNumber());
}

void LevelUpPanel::WaitForUpdate(int updateNumber) {
    GameServices::Rise(EnergyUpdateDelay(updateNumber));
    GameServices::Rise(GemsUpdateDelay(updateNumber));
}

void LevelUpPanel::Train() {
    // The callback gets its own copy, so the counter runs to a fixed goal even if the player's
    // data change meanwhile.
    const LevelProgress progress = ProgressOfPlayer();
    Run(_counting,
        Tween(TrainSeconds, [this, progress](float share) { _gold->SetText(progress.Xp * share, progress.Size); }));
    // The bar takes as long as the counter, so both arrive together. 200 of 500 fills it to 0.4,
    // and a size of 0 leaves it empty instead of dividing by zero.
    _progressBar->SetupValue(progress.Size > 0 ? progress.Xp / progress.Size : 0, /*animate=*/true, {}, {},
                             TrainSeconds);
}

void LevelUpPanel::ChangeEmotion() { _heroRenderer->SetupEmotion(AvatarEmotion::Happy); }

void LevelUpPanel::Collect() {
    if (const auto data = GameServices::Data()) data->BattleMove.WasLevelUp = false;
    // Each stat starts from its own object on the screen, hence two calls. They come before Close,
    // because OnDisable releases whatever is still held without a starting point.
    _gains.ReleaseFrom(_energyAnimationStart->WorldPosition(), {Stat::Energy});
    _gains.ReleaseFrom(_gemsAnimationStart->WorldPosition(), {Stat::Gems});
    // Tells the server that the rewards have come. Until it gets another request, it repeats them at each login.
    GameServices::Game()->ServerActions.VoidMessage();
    _onClose();
    Close();
}

}  // namespace Velmora
