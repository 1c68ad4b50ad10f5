#pragma once
#include "engine/base/Namespaces.h"
#include "engine/canvas/Sprite.h"
#include "engine/scene/Component.h"
#include "game/model/guild/GuildBannerLook.h"

#include <optional>

namespace Velmora {

// A banner as one picture: a guild's, which it follows while it is enabled, or a fixed look. Until the picture is there
// it shows the default banner. Its templates are Widgets/GuildBanner and, to be tapped, Widgets/GuildBannerButton.
class GuildBanner : public Component {
public:
    void Setup(std::int64_t guildId);  // asks the server for one that is not known; 0 is none, except in a tutorial
    void Setup(const Bridge::GuildBannerLook& guildBannerLook);
    void ShowGuild();
    void SetDefault();

protected:
    void OnEnable() override;

private:
    bool ShowsAGuild() const;
    void GetRenderTexture();
    void FollowGuild();
    void Request(const Bridge::GuildBannerLook& look);
    void Show(const Sprite& picture);

    Ref<Image> _banner = Field("_banner", SameObject);
    Ref<Label> _name = Field("_name", Optional);  // shows the guild's name beside the banner

    std::int64_t _guildId = 0;
    std::optional<Bridge::GuildBannerLook> _guildBannerLook;  // with one, the id is 0
    std::optional<Bridge::GuildBannerLook> _requestedLook;
    Latest _question;  // for the picture
};

}  // namespace Velmora
