#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

struct EmojiDisplayConfig {
    float Duration = Field("Duration");                               // seconds over a hero's head
    std::int64_t UseCooldown = Field("UseCooldown", 4);               // seconds between two
    std::vector<std::uint64_t> TextEmojiIds = Field("TextEmojiIds");  // drawn by a template, not as a picture
};

struct EmojiUsedEvent {};  // the player has sent one

// Anybody's emoji has come from the server.
struct EmojiSentInBattleEvent {
    std::int64_t PlayerId = 0, BattleId = 0;
    int LineNo = 0;
    std::uint64_t EmojiSkinId = 0;
};

// Keeps the player's cooldown, and announces each emoji that an update of a battle brings. It is a service as soon as
// it wakes.
class PlayerEmojisService : public Component {
public:
    const Velmora::EmojiDisplayConfig& EmojiDisplayConfig() const { return _emojiDisplayConfig; }
    bool CanUseEmoji() const;

private:
    void OnWake() override;
    void AnnounceEmojis();

    Velmora::EmojiDisplayConfig _emojiDisplayConfig = Field("_emojiDisplayConfig");
    std::int64_t _emojiUsedTs = 0;
    int _handledUpdate = 0;
};

}  // namespace Velmora
