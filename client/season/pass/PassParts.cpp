/*
 * Sizes progress bars and fills reward places for the rows of the pass screen and the slots of its
 * preview.
 */
#include "client/season/pass/PassParts.h"

#include "engine/scene/SceneObject.h"

namespace Velmora {

void FillBar(SceneObject& foreground, const SceneObject& background, float fill) {
    foreground.SetSize({foreground.LocalRect().Size().X, fill * background.LocalRect().Size().Y});
}

void ShowTierRewards(const std::vector<Ref<ItemSlot>>& places, const ItemConfigs& rewards, bool isTaken) {
    auto next = rewards.rbegin();
    for (const Ref<ItemSlot>& place : places) {
        if (!place) continue;
        // With rewards A and B and three places, the first shows B, the second A, and the third
        // gets null and is hidden. A null place uses up no reward.
        ItemConfig* reward = next == rewards.rend() ? nullptr : (next++)->get();
        if (reward) reward->IsTaken = isTaken;
        place->Setup(reward);
        place->Object().SetActive(reward != nullptr);
    }
}

}  // namespace Velmora
