#pragma once
#include "client/guild/widgets/GuildBanner.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// A guild with its place in the league, on Kestrow's home screen.
class DrevikRanking : public Component {
public:
    void Setup();  // the player's guild, if they have one
    void Setup(std::int64_t guildId);
    void SetupPlace();

private:
    Ref<GuildBanner> _guildBanner = Field("_guildBanner");
    Ref<TextSetter> _guildName = Field("_guildName"), _place = Field("_place");

    std::int64_t _guildId = 0;
};

}  // namespace Velmora
