#pragma once
#include "engine/base/Namespaces.h"
#include "framework/assets/AssetImage.h"
#include "framework/assets/BundleLoader.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

namespace Bridge {
class StaticSkin;
}

class EmojiInstance : public Component {};  // on the root of a text emoji's template

class EmojiLoader : public BundleLoader<std::shared_ptr<const Bridge::StaticSkin>, EmojiInstance> {
    std::uint64_t GetFileId(const std::shared_ptr<const Bridge::StaticSkin>& skin) const override;
    void SetupBundle(const std::shared_ptr<const Bridge::StaticSkin>&, EmojiInstance&) override {}
};

// Shows one emoji, be it a picture or a text. See Widgets/Emoji.
class EmojiSlot : public Component {
public:
    enum class EmojiType { Graphic, Text };

    // An id that the catalogue lacks changes nothing. The callback comes inside the call for the one that is shown.
    void Setup(std::uint64_t skinId, Callback<> onEmojiLoaded = {});

private:
    void FinishLoading();

    Ref<MultiSwitch> _emojiTypeSwitch = Field("_emojiTypeSwitch");
    Ref<AssetImage> _emojiGraphic = Field("_emojiGraphic");
    Ref<EmojiLoader> _emojiText = Field("_emojiText");
    Ref<MultiSwitch> _isLoadingSwitch = Field("_isLoadingSwitch");

    std::uint64_t _skinId = 0;
    Callback<> _onEmojiLoaded;
    Latest _loading;
};

}  // namespace Velmora
