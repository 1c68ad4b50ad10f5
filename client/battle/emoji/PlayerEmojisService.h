#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

struct EmojiDisplayConfig {
    float Duration = Field("Duration");                               // seconds over a hero's head
    std::int64_t UseCooldown = Field("UseCooldown", 4);               // seconds between two
    std::vector<std::uint64_t> TextEmojiIds = Field("TextEmojiIds");  // drawn by a template, not as a picture
};

// A service from its waking.
class PlayerEmojisService : public Component {
public:
    const Velmora::EmojiDisplayConfig& EmojiDisplayConfig() const { return _emojiDisplayConfig; }

private:
    void OnWake() override;

    Velmora::EmojiDisplayConfig _emojiDisplayConfig = Field("_emojiDisplayConfig");
};

bool IsTextEmoji(std::uint64_t skinId);  // none is without the service

}  // namespace Velmora
