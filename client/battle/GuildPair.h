#pragma once
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

namespace Bridge {
class Battle;
class Gift;
}  // namespace Bridge
class GuildBanner;
class GuildCountryFlag;

// Who met whom, and how it stands. The player's guild is the first, if it is one of the two.
struct BattleSides {
    std::int64_t Guild1 = 0, Guild2 = 0;
    std::int64_t Score1 = 0, Score2 = 0;
    bool IsWon() const { return Score1 > Score2; }
};
// All is 0 for null.
BattleSides SidesOf(const Bridge::Battle* battle, std::int64_t myGuildId);
BattleSides SidesOf(const Bridge::Gift* result, std::int64_t myGuildId);

// The battle's result, while it waits to be claimed; otherwise null. The gift names no battle, only the two guilds.
std::shared_ptr<const Bridge::Gift> WaitingResultOf(const Bridge::Battle& battle);

// The two guilds of a battle with their scores. Its template is Widgets/GuildPair.
class GuildPair : public Component {
public:
    void Setup(const BattleSides& sides);  // a guild that is not known has no name
    void ClearScores();

private:
    struct Side {
        void Show(std::int64_t guildId, std::int64_t score) const;

        Ref<TextSetter> Name, Score;
        Ref<GuildBanner> Banner;
        Ref<GuildCountryFlag> Flag;
    };
    Side _first{Field("_guild1Name"), Field("_scoreGuild1"), Field("_guildBanner1"), Field("_guild1Flag")};
    Side _second{Field("_guild2Name"), Field("_scoreGuild2"), Field("_guildBanner2"), Field("_guild2Flag")};
};

}  // namespace Velmora
