#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

class GuildBanner;
class HeroImage;
class SkarrowDataLoader;

// The player on a gift card, as far as their profile is known.
class PlayerToHelp : public Component {
public:
    void Setup(std::int64_t playerId);

private:
    void ShowFlag(const std::string& countryCode);

    Ref<Label> _name = Field("_name"), _guild = Field("_guild");
    Ref<HeroImage> _heroImage = Field("_heroImage", Optional);
    Ref<GuildBanner> _guildBanner = Field("_guildBanner");
    Ref<Image> _countryFlag = Field("_countryFlag");
    Ref<SkarrowDataLoader> _skarrowImage = Field("_skarrowImage", Optional);

    Latest _flag;
};

}  // namespace Velmora
