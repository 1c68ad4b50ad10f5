#include "client/battle/boss/BossEventRankingPreview.h"

#include "client/battle/boss/BossEventRules.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"
#include "engine/text/Label.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<BossEventRankingPreviewSlot> registeredSlot;
static const Registered<BossEventRankingPreview> registered;

void BossEventRankingPreviewSlot::Setup(std::int64_t id, std::int64_t place) {
    Object().SetActive(id != 0);
    if (id == 0) return;
    _avatar->Setup(id, {.Online = true});
    _place->SetText(std::to_string(place));
    const bool isPlayer = id == GameServices::Data()->Player.Id.Value;
    _myHeroSwitch->SetState(isPlayer);
    if (isPlayer) Object().MoveToFront();
}

void BossEventRankingPreviewSlot::Move(float x, bool initialSetup) {
    _move.Stop();
    const Vector2 from = Object().Placement.Position, to{x, 0};
    if (initialSetup)
        Object().Placement.Position = to;
    else
        RunUntilDisabled(_move, Tween(1, [=, this](float way) { Object().Placement.Position = Lerp(from, to, way); }));
}

void BossEventRankingPreview::Refresh(std::int64_t battleId, std::int64_t delayedScore, bool initialSetup) {
    const Bridge::Root& data = *GameServices::Data();
    const FighterList fighters = RankBossFighters(data, battleId, delayedScore);
    const int count = static_cast<int>(fighters.size()), own = OwnBossPlace(data, battleId, delayedScore) - 1;
    const int start = PreviewWindowStart(own, count);

    std::array<std::int64_t, 4> scores{};
    for (int slot = 0; slot < std::ssize(_slots); ++slot) {
        const int index = start + slot;
        _slots[slot]->Setup(index < count ? fighters[index]->Id.Value : 0, index + 1);
        if (index < count) scores[slot] = fighters[index]->Score.Value - (index == own ? delayedScore : 0);
    }
    const float width = Object().LocalRect().Size().X;
    for (const int slot : {1, 2})
        _slots[slot]->Move(width * PreviewShare(scores[slot], scores.back(), scores.front()), initialSetup);
}

}  // namespace Velmora
