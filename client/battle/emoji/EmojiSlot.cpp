/*
 * Shows one emoji, as a picture or through a text template, and can send it to a line of a battle.
 * Setup chooses the kind, starts the load and leaves the loading state on until FinishLoading
 * turns it off and tells the caller. SetupForUse adds the battle and line that UseEmoji needs.
 * Sending raises EmojiUsedEvent, on which enabled slots that have a cooldown switch show the
 * cooldown until the service allows the next emoji.
 */
#include "client/battle/emoji/EmojiSlot.h"

#include "client/battle/emoji/PlayerEmojisService.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

#include <algorithm>
#include <fmt/format.h>

namespace Velmora {

static const Registered<EmojiInstance> registeredInstance;
static const Registered<EmojiLoader> registeredLoader;
static const Registered<EmojiSlot> registered{{"UseEmoji", &EmojiSlot::UseEmoji}};

static bool CanUseEmoji() {
    const auto emojis = GameServices::TryGetService<PlayerEmojisService>();
    return emojis && emojis->CanUseEmoji();
}

bool IsTextEmoji(std::uint64_t skinId) {
    const auto emojis = GameServices::TryGetService<PlayerEmojisService>();
    return emojis && std::ranges::count(emojis->EmojiDisplayConfig().TextEmojiIds, skinId) > 0;
}

std::uint64_t EmojiLoader::GetFileId(const std::shared_ptr<const Bridge::StaticSkin>& skin) const {
    return skin ? skin->GetAsset(PlayerGender::Male) : 0;
}

void EmojiSlot::Setup(std::uint64_t skinId, Callback<> onEmojiLoaded) {
    const auto skin = GameServices::Data()->StaticSkins.Get(skinId);
    if (!skin || skin->Type.Value != SkinType::Emoji)
        Services::Log().Warning(
            fmt::format("Tried to load non-emoji skin or skin for given id does not exist, id: {}", skinId));
    // A missing skin stops here, before anything is stored, so the former emoji and its callback
    // stay as they were.
    if (!skin) return;

    _onEmojiLoaded = std::move(onEmojiLoaded);
    // The exchange stores the new id and returns the old one. Going from 5 to 7 starts a load;
    // asking for 7 again goes straight to FinishLoading, which is why the callback has to be
    // stored first.
    if (std::exchange(_skinId, skinId) == skinId) return FinishLoading();
    const EmojiType type = IsTextEmoji(skinId) ? EmojiType::Text : EmojiType::Graphic;
    _emojiTypeSwitch->SetState(type);
    _isLoadingSwitch->SetState(true);
    _emojiGraphic->Clear();  // or it would not answer for the file that it has
    if (type == EmojiType::Text)
        _emojiText->LoadBundleAsync(skin, Late(_loading, &EmojiSlot::FinishLoading));
    else
        _emojiGraphic->LoadAssetAsync(skin->GetAsset(PlayerGender::Male), Late(_loading, &EmojiSlot::FinishLoading));
}

void EmojiSlot::SetupForUse(std::uint64_t skinId, std::int64_t battleId, int lineNo, Callback<> onEmojiLoaded) {
    Setup(skinId, std::move(onEmojiLoaded));
    // Setup leaves _skinId alone when the skin is missing. The mismatch shows this, and the old
    // battle and line are kept with the old emoji.
    if (_skinId != skinId) return;
    _battleId = battleId;
    _lineNo = lineNo;
}

void EmojiSlot::UseEmoji() {
    if (!_battleId || !_lineNo)
        return Services::Log().Warning("Can't use emoji. Emoji slot was not initialized properly");
    if (!CanUseEmoji()) return Services::Log().Info("Tried to use emoji, but it's on cooldown");
    GameServices::Game()->BattleActions.UseEmoji(*_battleId, *_lineNo, _skinId);
    // Raised after the send. The service starts its cooldown from this event, and the tooltip
    // closes on it.
    GameServices::Rise(EmojiUsedEvent());
}

void EmojiSlot::OnEnable() {
    if (!_emojiUseOnCooldownSwitch) return;
    Listen<EmojiUsedEvent>([this] { RunUntilDisabled(_cooldown, ShowCooldown()); });
    Run(_cooldown, ShowCooldown());  // sending has switched the tooltip off, and this slot with it
}

Routine EmojiSlot::ShowCooldown() {
    _emojiUseOnCooldownSwitch->SetState(true);
    // Without the service CanUseEmoji stays false, so the slot remains in its cooldown state.
    co_await Until(CanUseEmoji);
    _emojiUseOnCooldownSwitch->SetState(false);
}

void EmojiSlot::FinishLoading() {
    _isLoadingSwitch->SetState(false);
    // The member is emptied before the call, so the callback runs once, and one that calls Setup
    // again can store a successor without losing it.
    std::exchange(_onEmojiLoaded, {})();
}

}  // namespace Velmora
