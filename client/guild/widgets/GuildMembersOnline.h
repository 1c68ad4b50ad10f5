#pragma once
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// How many of a guild's fighters in a battle are online. It counts every second until it is disabled; then it needs
// another Setup. Its template is Widgets/GuildMembersOnline.
class GuildMembersOnline : public Component {
public:
    void Setup(std::int64_t battleId, std::int64_t guildId);  // hidden unless both are above 0
    void UpdateOnlineMarker();
    void StopUpdatingOnlineStatus() { _counting.Stop(); }

private:
    bool HasIds() const { return _battleId > 0 && _guildId > 0; }

    Ref<TextSetter> _label = Field("_label");
    Ref<MultiSwitch> _anyOnlineSwitch = Field("_anyOnlineSwitch");

    std::int64_t _battleId = 0, _guildId = 0;
    Latest _counting;
};

}  // namespace Velmora
