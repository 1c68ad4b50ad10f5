#pragma once
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

class GuildHistoryHero;

// A guild's best players and its trophies. It asks the server for them, and follows the model while it is enabled. Its
// template is Widgets/GuildAchivements.
class GuildAchivements : public Component {
public:
    void Setup(std::int64_t guildId);

protected:
    void OnEnable() override;

private:
    void Refresh();

    std::vector<Ref<GuildHistoryHero>> _topPlayers = Field("_topPlayers");
    Ref<Slots> _trophies = Field("_trophies");
    Ref<MultiSwitch> _isEmpty = Field("_isEmpty"), _loading = Field("_loading");

    std::int64_t _guildId = 0;
    Latest _question;
};

}  // namespace Velmora
