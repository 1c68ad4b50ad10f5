#include "client/battle/scene/BattlePlayerVisualization.h"

#include "client/battle/line/LiveBattlePanel.h"
#include "client/battle/scene/BattleEmojiPresenter.h"
#include "client/battle/scene/BattleHeroFollower.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/players/UserAvatar.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/content/Registered.h"
#include "engine/scene/Time.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"

#include <fmt/format.h>

namespace Velmora {

static const Registered<BattlePlayerVisualization> registered;

namespace {

std::int64_t ScoreOf(const BattleData::Fighter& fighter, const Bridge::Battle* battle) {
    if (IsAnyTutorialActive()) return fighter.CurrentScore;
    const auto known = battle ? battle->Actions().GetFighterAtLine(fighter.Id, fighter.LineIndex) : nullptr;
    return known ? known->Score.Value : 0;
}

PanelType ScreenOf(const Bridge::Battle* battle) {
    if (battle && battle->Type() == BattleType::BossEvent) return PanelType::BossEvent;
    if (battle && battle->Type() == BattleType::Tournament) return PanelType::TournamentBattle;
    return PanelType::Battle;
}

}  // namespace

void BattlePlayerVisualization::Setup(const BattleData::Fighter* fighter, Ref<BattleHeroAnimator> hero) {
    _hero = fighter ? hero : nullptr;
    _fighterId = _hero ? fighter->Id : 0;
    _follower->Setup(_hero ? _hero->UIOverlayTransform() : nullptr);
    Object().SetActive(static_cast<bool>(_hero));
    if (!_hero) return;
    Object().Placement.Scale = Vector2{1, 1} * (_hero->Object().Placement.Scale.Y / _frontRowScale);

    const Bridge::Root& data = *GameServices::Data();
    const auto battle = data.BattleLog.GetBattle(fighter->BattleId);
    const bool isMe = fighter->Id == data.Player.Id.Value;
    const std::int64_t score = ScoreOf(*fighter, battle.get());
    std::int64_t held = 0;
    if (isMe) {
        if (const auto screen = PanelsManager::GetShowedPanel<LiveBattlePanel>(ScreenOf(battle.get())))
            held = screen->DelayedScore();
        Services::Log("BattlePlayerVisualization")
            .Info(fmt::format("Setup player score - score: {0}, delayedScore: {1}", score, held));
    }

    _name->SetText(isMe ? data.Player.Name.Value : fighter->Name);
    _score->SetText(score - held);
    if (_place) {  // a fighter who is new on the line has none, and nobody has one in a training
        const int place =
            battle ? battle->Actions().GetPlace(data.Player.GuildId.Value, fighter->LineIndex, fighter->Id, held) : 0;
        _place->Object().SetActive(place > 0);
        _place->SetText(place);
    }
    _myHero->SetState(isMe);
    _userAvatar->Setup(fighter->Id, {.Online = true, .CountryFlag = true});
    _emojiPresenter->Setup(fighter->Id, battle ? battle->Id : 0, fighter->LineIndex);
}

void BattlePlayerVisualization::GiveWayTo(const std::vector<Ref<BattlePlayerVisualization>>& runners) {
    const Rect own = Object().WorldBounds();
    const bool isInTheWay = std::ranges::any_of(runners, [&](const auto& runner) {
        Rect taken = runner->Object().WorldBounds();
        taken.Min.Y -= 1.5f * taken.Size().Y;  // the face, below the plate
        return runner != this && !own.Overlap(taken).IsEmpty();
    });
    const float alpha = _group->Alpha(), step = static_cast<float>(Time::Delta()) * 8;
    _group->SetAlpha(std::clamp(isInTheWay ? 0.2f : 1.0f, alpha - step, alpha + step));
}

}  // namespace Velmora
