#pragma once
#include "framework/assets/AssetImage.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

namespace Bridge {
class GuildHistoryTrophy;
}

// A trophy, with the season and the division in which it was won.
class GuildTrophy : public Component {
public:
    void Setup(const Bridge::GuildHistoryTrophy& trophy);

private:
    Ref<AssetImage> _image = Field("_image");
    Ref<TextSetter> _seasonNumber = Field("_seasonNumber", Optional), _division = Field("_division", Optional);
};

}  // namespace Velmora
