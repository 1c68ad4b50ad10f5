#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

class SkinSlot;

// Presents an item that a tutorial gives: it grows on its way to the middle of the screen, rests there, and shrinks
// on its way to where the slot's anchors are.
class ItemAnimator : public Component {
public:
    // `start` is a point on the screen. An earlier flight is not ended, and still calls its own `onFinish`.
    void Animate(Vector2 start, std::uint64_t skinId, Callback<> onFinish);

private:
    Routine Fly(Vector2 start, Callback<> onFinish);
    Routine MoveSlot(Vector2 position, float scale);

    Ref<SkinSlot> _slot = Field("_slot");
    Ref<SceneObject> _destinationParent = Field("_destinationParent", SameObject);
    Ref<SceneObject> _slotRect = Field("_slotRect", Optional);  // the slot's own object, if none
};

// The two are services, and differ only in where their templates let the item land.
class HeroItemAnimator : public ItemAnimator {
    void OnWake() override;
    void OnDestroy() override;
};

class ShopItemAnimator : public ItemAnimator {
    void OnWake() override;
    void OnDestroy() override;
};

}  // namespace Velmora
