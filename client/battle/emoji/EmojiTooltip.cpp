/*
 * Fills two lists with emojis that can be sent on one line of a battle: the text emojis that the
 * player owns and the emojis of their current set. Both lists go through the same steps, and the
 * slots receive the battle and line along with the emoji. While enabled, the tooltip listens for
 * EmojiUsedEvent and closes itself, so the slots needn't know about it.
 */
#include "client/battle/emoji/EmojiTooltip.h"

#include "client/battle/emoji/EmojiSlot.h"
#include "client/battle/emoji/PlayerEmojisService.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/catalogue/StaticSkins.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/EmojisSet.h"
#include "game/runtime/rules/PlayerInventory.h"

namespace Velmora {

static const Registered<EmojiTooltip> registered{{"ToggleVisibilityState", &EmojiTooltip::ToggleVisibilityState},
                                                 {"CloseTooltip", &EmojiTooltip::CloseTooltip}};

namespace {

using SkinIds = std::vector<std::uint64_t>;

SkinIds OwnedTextEmojis() {
    SkinIds ids;
    const auto service = GameServices::GetService<PlayerEmojisService>();
    if (!service) return ids;
    const auto owned = GameServices::Game()->PlayerInventory().GetSkins(SkinType::Emoji, false, PlayerGender::Male);
    // The configured list sets the order, not the inventory: with 7, 3, 9 configured and 9, 7
    // owned, the result is 7, 9.
    for (const std::uint64_t id : service->EmojiDisplayConfig().TextEmojiIds)
        if (std::ranges::any_of(owned, [id](const auto& skin) { return skin->Id.Value == id; })) ids.push_back(id);
    return ids;
}

SkinIds EmojisOfSet() {
    EmojiSlots set = GameServices::Game()->PlayerInventory().EmojisSet.GetCurrentEmojis();
    // Sorted by Index, since the set's own order isn't relied on. Empty places are then dropped,
    // so filled places 0 and 2 become two adjacent slots.
    std::ranges::sort(set, {}, &EmojiSlotData::Index);
    SkinIds ids;
    for (const EmojiSlotData& slot : set)
        if (!slot.IsEmpty()) ids.push_back(*slot.SkinId);
    return ids;
}

}  // namespace

void EmojiTooltip::Setup(std::int64_t battleId, int lineNo) {
    const auto fill = [&](Slots& slots, const SkinIds& ids) {
        slots.RebuildSlots(static_cast<int>(ids.size()),
                           [&](EmojiSlot& slot, int index) { slot.SetupForUse(ids[index], battleId, lineNo); });
    };
    fill(*_textEmojiSlots, OwnedTextEmojis());
    fill(*_graphicEmojiSlots, EmojisOfSet());
}

void EmojiTooltip::OnEnable() { Listen<EmojiUsedEvent>(&EmojiTooltip::CloseTooltip); }

}  // namespace Velmora
