#pragma once
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

namespace Bridge {
class Guild;
}

// A guild's power. Hidden for a guild that is not known. Its template is Widgets/GuildPower.
class GuildPower : public Component {
public:
    void Setup(std::int64_t guildId);
    void Setup(const std::shared_ptr<const Bridge::Guild>& guild);

private:
    Ref<TextSetter> _label = Field("_label");
};

}  // namespace Velmora
