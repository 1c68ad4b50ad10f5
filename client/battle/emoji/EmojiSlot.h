#pragma once
#include "engine/base/Namespaces.h"
#include "framework/assets/AssetImage.h"
#include "framework/assets/BundleLoader.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

namespace Bridge {
class StaticSkin;
}

bool IsTextEmoji(std::uint64_t skinId);  // drawn by a template; always false without the PlayerEmojisService

class EmojiInstance : public Component {};  // on the root of a text emoji's template

class EmojiLoader : public BundleLoader<std::shared_ptr<const Bridge::StaticSkin>, EmojiInstance> {
    std::uint64_t GetFileId(const std::shared_ptr<const Bridge::StaticSkin>& skin) const override;
    void SetupBundle(const std::shared_ptr<const Bridge::StaticSkin>&, EmojiInstance&) override {}
};

// Shows one emoji, be it a picture or a text. See Widgets/Emoji.
class EmojiSlot : public Component {
public:
    enum class EmojiType { Graphic, Text };

    // An id that the catalogue lacks changes nothing. If the emoji is shown already, the callback comes inside the
    // call.
    void Setup(std::uint64_t skinId, Callback<> onEmojiLoaded = {});

    void SetupForUse(std::uint64_t skinId, std::int64_t battleId, int lineNo, Callback<> onEmojiLoaded = {});
    void UseEmoji();  // sends it. Nothing shows until the server sends it back

protected:
    void OnEnable() override;

private:
    void FinishLoading();
    Routine ShowCooldown();

    Ref<MultiSwitch> _emojiTypeSwitch = Field("_emojiTypeSwitch");
    Ref<AssetImage> _emojiGraphic = Field("_emojiGraphic");
    Ref<EmojiLoader> _emojiText = Field("_emojiText");
    Ref<MultiSwitch> _isLoadingSwitch = Field("_isLoadingSwitch");
    Ref<MultiSwitch> _emojiUseOnCooldownSwitch = Field("_emojiUseOnCooldownSwitch", Optional);

    std::optional<std::int64_t> _battleId;
    std::optional<int> _lineNo;
    std::uint64_t _skinId = 0;
    Callback<> _onEmojiLoaded;
    Latest _loading, _cooldown;
};

}  // namespace Velmora
