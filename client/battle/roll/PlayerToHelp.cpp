#include "client/battle/roll/PlayerToHelp.h"

#include "client/guild/widgets/GuildBanner.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/hero/portrait/HeroImage.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/players/CountryFlags.h"
#include "engine/canvas/Image.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<PlayerToHelp> registered;

void PlayerToHelp::Setup(std::int64_t playerId) {
    const auto data = GameServices::Data();
    const auto profile = data ? data->PlayersInfo.GetPlayer(playerId) : nullptr;
    const std::int64_t guildId = profile ? profile->GuildId.Value : 0;
    const auto guild = KnownGuild(guildId);

    _name->SetText(profile ? profile->Name() : "");
    _guild->SetText(guild ? guild->Name.Value : "");
    if (_heroImage) _heroImage->Setup(playerId, AvatarEmotion::Normal);
    if (_skarrowImage && profile && profile->Skin.Present()) _skarrowImage->Load(profile->Skin.Value, playerId);
    _guildBanner->Setup(guildId);
    ShowFlag(profile ? profile->CountryCode.Value : "");
}

void PlayerToHelp::ShowFlag(const std::string& countryCode) {
    _countryFlag->SetEnabled(false);
    const auto flags = GameServices::TryGetService<CountryFlags>();
    if (!flags) return;
    flags->GetFlag(countryCode, Late(_flag, [this](const Sprite& flag) {
                       _countryFlag->SetSprite(flag);
                       _countryFlag->SetEnabled(flag != nullptr);
                   }));
}

}  // namespace Velmora
