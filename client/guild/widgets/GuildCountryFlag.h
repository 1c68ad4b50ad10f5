#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

namespace Bridge {
class Guild;
}

// The flag of a guild's country. Hidden until it is there, and without one. Its template is Widgets/GuildCountryFlag.
class GuildCountryFlag : public Component {
public:
    void Setup(std::int64_t guildId);
    void Setup(const std::shared_ptr<const Bridge::Guild>& guild);

private:
    Ref<Image> _image = Field("_image", SameObject);
    Latest _flag;
};

}  // namespace Velmora
