#include "client/guild/widgets/GuildBanner.h"

#include "client/guild/banner/GuildBannerLooks.h"
#include "client/guild/banner/GuildBannerRenderer.h"
#include "client/guild/search/GuildPreviewPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/canvas/Image.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/ITutorialState.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<GuildBanner> registered{{"ShowGuild", &GuildBanner::ShowGuild}};

void GuildBanner::Setup(std::int64_t guildId) {
    if (!_guildBannerLook && guildId == _guildId) return;
    _guildBannerLook.reset();
    _guildId = guildId;
    GetRenderTexture();
}

void GuildBanner::Setup(const Bridge::GuildBannerLook& guildBannerLook) {
    _guildId = 0;
    if (_guildBannerLook == guildBannerLook) return;
    _guildBannerLook = guildBannerLook;
    GetRenderTexture();
}

void GuildBanner::ShowGuild() {
    if (_guildId != 0)
        PanelsManager::Show(PanelType::GuildPreview,
                            GuildPreviewPanel::Config{.GuildId = _guildId, .JoinEnabled = false});
}

void GuildBanner::SetDefault() {
    _question.Stop();
    _requestedLook.reset();
    _name->SetText("");
    Show(nullptr);
}

void GuildBanner::OnEnable() {
    Listen<Bridge::Guilds>([this] {
        if (ShowsAGuild()) FollowGuild();
    });
    GetRenderTexture();
}

bool GuildBanner::ShowsAGuild() const { return !_guildBannerLook && (_guildId != 0 || IsAnyTutorialActive()); }

void GuildBanner::GetRenderTexture() {
    const Sprite former = _banner->GetSprite();  // keeps it in memory: most often it is the one that is wanted
    SetDefault();
    if (!IsEnabled()) return;
    if (_guildBannerLook) return Request(*_guildBannerLook);
    if (ShowsAGuild()) FollowGuild();
}

void GuildBanner::FollowGuild() {
    const auto guild = KnownGuild(_guildId);
    if (!guild) {
        if (const auto game = GameServices::Game()) game->GuildActions.GetMissingGuild(_guildId);
        return;
    }
    _name->SetText(guild->Name.Value);
    if (const auto look = GuildBannerLooks::GetBanner(_guildId); look != _requestedLook) Request(look);
}

void GuildBanner::Request(const Bridge::GuildBannerLook& look) {
    const auto renderer = GameServices::TryGetService<GuildBannerRenderer>();
    if (!renderer) return;
    _requestedLook = look;
    renderer->GetBanner(look, Late(_question, &GuildBanner::Show));
}

void GuildBanner::Show(const Sprite& picture) {
    const auto renderer = GameServices::TryGetService<GuildBannerRenderer>();
    _banner->SetSprite(picture || !renderer ? picture : renderer->GetDefaultBanner());
    _banner->SetEnabled(_banner->GetSprite() != nullptr);
}

}  // namespace Velmora
