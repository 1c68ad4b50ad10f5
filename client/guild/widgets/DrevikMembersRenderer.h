#pragma once
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

namespace Bridge {
class Guild;
}
class SkarrowDataLoader;

// Kestrow's figures of a guild's master and deputies. Its template is Widgets/GuildLeaders.
class DrevikMembersRenderer : public Component {
public:
    // Asks the server for members that are not known yet. A figure without a member is hidden.
    void Setup(const std::shared_ptr<const Bridge::Guild>& guild);

private:
    void ShowMembers(const Bridge::Guild* guild);

    Ref<SkarrowDataLoader> _gmDataLoader = Field("_gmDataLoader");
    Ref<SkarrowDataLoader> _firstDeputyDataLoader = Field("_firstDeputyDataLoader");
    Ref<SkarrowDataLoader> _secondDeputyDataLoader = Field("_secondDeputyDataLoader");
    Ref<MultiSwitch> _deputyCount = Field("_deputyCount");  // places the figures
    Latest _members;
};

}  // namespace Velmora
