/*
 * Flies a reward's slot in three seconds: one to grow towards the middle, one at rest, one to
 * shrink into place. Animate fills and shows the slot, then starts Fly, which awaits a MoveSlot
 * tween for either leg, hides the slot and calls onFinish. Flights of one animator move the same
 * slot.
 */
#include "client/shell/rewards/ItemAnimator.h"

#include "client/shell/GameServices.h"
#include "client/shell/rewards/ItemViews.h"
#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"

namespace Velmora {

namespace {

constexpr double LegSeconds = 1, RestSeconds = 1;
constexpr float LandingScale = 0.25f;

const Registered<HeroItemAnimator> heroItemAnimator;
const Registered<ShopItemAnimator> shopItemAnimator;

}  // namespace

void ItemAnimator::Animate(Vector2 start, std::uint64_t skinId, Callback<> onFinish) {
    if (!_slotRect) _slotRect = &_slot->Object();
    const SkinItemConfig item(skinId, 1);
    _slot->Setup(&item);
    _slot->Object().SetActive(true);
    Run(Fly(start, std::move(onFinish)));
}

Routine ItemAnimator::Fly(Vector2 start, Callback<> onFinish) {
    _slotRect->SetWorldPosition(start);
    _slotRect->Placement.Scale = {0, 0};
    // The middle is converted into the parent's space because MoveSlot works on the local
    // placement; the destination keeps its default value.
    const Vector2 middle = _destinationParent->FromWorld({0, 0}), destination;
    co_await MoveSlot(middle, 1);
    co_await Seconds(RestSeconds);
    co_await MoveSlot(destination, LandingScale);
    _slot->Object().SetActive(false);
    onFinish();
}

Routine ItemAnimator::MoveSlot(Vector2 position, float scale) {
    // The placement is copied as the leg starts, so halfway through the second leg the scale is
    // 0.625, between 1 and 0.25.
    return Tween(LegSeconds, [slot = _slotRect, from = _slotRect->Placement, position, scale](float share) {
        slot->Placement.Position = Lerp(from.Position, position, share);
        slot->Placement.Scale = Lerp(from.Scale, Vector2{scale, scale}, share);
    });
}

void HeroItemAnimator::OnWake() { GameServices::AddService(this); }
void HeroItemAnimator::OnDestroy() { GameServices::RemoveService(this); }

void ShopItemAnimator::OnWake() { GameServices::AddService(this); }
void ShopItemAnimator::OnDestroy() { GameServices::RemoveService(this); }

}  // namespace Velmora
