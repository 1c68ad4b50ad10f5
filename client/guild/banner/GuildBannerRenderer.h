#pragma once
#include "client/shell/players/PictureQueue.h"
#include "engine/scene/Component.h"
#include "game/model/guild/GuildBannerLook.h"

namespace Velmora {

class GuildBannerDisplay;

// Makes a picture of each banner's look once, with a large banner in front of a camera, and stores it. A service of the
// scene; screens use a GuildBanner.
class GuildBannerRenderer : public Component {
public:
    // Answers inside the call when the picture is in memory, and with none when drawing yields nothing.
    void GetBanner(const Bridge::GuildBannerLook& look, Callback<Sprite> onBanner);
    const Sprite& GetDefaultBanner() const { return _defaultBanner; }
    void ClearSavedRenders();  // those in memory stay

    static std::string GenerateFilePath(const std::string& key);

protected:
    void OnWake() override;
    void OnDestroy() override;

private:
    Routine Render(Bridge::GuildBannerLook look, Callback<PictureQueue::Made> onMade);

    Ref<GuildBannerDisplay> _guildBanner = Field("_guildBanner");
    Ref<Camera> _avatarsCamera = Field("_avatarsCamera");  // its target has the size of a banner's picture
    Sprite _defaultBanner = Field("_defaultBanner");

    PictureQueue _banners{"guild banner", PictureQueue::Memory::UnlessScarce};
};

}  // namespace Velmora
