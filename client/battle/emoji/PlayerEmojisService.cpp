#include "client/battle/emoji/PlayerEmojisService.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"

#include <algorithm>

namespace Velmora {

static const Registered<PlayerEmojisService> registered;

void PlayerEmojisService::OnWake() { GameServices::AddService(this); }

bool IsTextEmoji(std::uint64_t skinId) {
    const auto emojis = GameServices::TryGetService<PlayerEmojisService>();
    return emojis && std::ranges::count(emojis->EmojiDisplayConfig().TextEmojiIds, skinId) > 0;
}

}  // namespace Velmora
