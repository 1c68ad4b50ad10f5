#pragma once
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

class GuildBanner;
class GuildCountryFlag;

// What a screen about one guild begins with. Its template is Widgets/GuildSummary. Its screen sets it up again when the
// guilds have changed.
class GuildSummary : public Component {
public:
    void Setup(std::int64_t guildId);  // one that is not known has empty texts and zeros, and is open

private:
    Ref<GuildBanner> _guildBanner = Field("_guildBanner", Optional);
    Ref<Label> _guildName = Field("_guildName"), _guildDescription = Field("_guildDescription");
    Ref<Label> _guildPower = Field("_guildPower");
    Ref<TextSetter> _membersCount = Field("_membersCount");  // and how many there may be
    Ref<GuildCountryFlag> _countryFlag = Field("_countryFlag");
    Ref<MultiSwitch> _guildType = Field("_guildType", Optional), _isDescribed = Field("_isDescribed", Optional);
};

}  // namespace Velmora
