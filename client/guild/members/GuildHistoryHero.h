#pragma once
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

namespace Bridge {
class GuildHistoryTopPlayer;
}
class HeroRenderer;
class SkarrowDataLoader;
class UserAvatar;

// One of a guild's best players: their figure, name and numbers.
class GuildHistoryHero : public Component {
public:
    void Setup(const Bridge::GuildHistoryTopPlayer* topPlayer);  // null hides it

private:
    Ref<HeroRenderer> _hero = Field("_hero", Optional);
    Ref<SkarrowDataLoader> _skarrow = Field("_skarrow", Optional);
    Ref<UserAvatar> _avatar = Field("_avatar");
    Ref<Label> _name = Field("_name");
    Ref<TextSetter> _killed = Field("_killed"), _mvps = Field("_mvps"), _seasons = Field("_seasons");
};

}  // namespace Velmora
