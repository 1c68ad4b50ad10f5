#pragma once
#include "engine/scene/Component.h"
#include "game/model/player/PlayerMount.h"
#include "game/model/player/PlayerSkin.h"

#include <unordered_map>

namespace Velmora {

namespace Bridge {
class BattleLog;
class Guilds;
class PlayersInfo;
}  // namespace Bridge

// What any player looks like and what they ride: GameServices::GetService<HeroLooks>(). It raises SkinChangedEventData
// when that changes, and for a player without a mount at each update that names them.
class HeroLooks : public Component {
public:
    static constexpr std::int64_t DummyId = -1;  // the training dummy

    // A player whom nobody knows has the look of zeros, and the server is asked for them, once in a connection.
    Bridge::PlayerSkin GetSkin(std::int64_t playerId);
    Bridge::PlayerMount GetMount(std::int64_t playerId, std::int64_t currentTimestamp);  // absent unless it is active

protected:
    void OnWake() override;

private:
    struct SkinData {
        std::array<std::uint64_t, 13> Key;
        Bridge::PlayerSkin PlayerSkin;
    };
    using KnownSkin = Primitive<Bridge::PlayerSkin>;

    void StoreSkin(std::int64_t playerId, const Bridge::PlayerSkin& skin);
    void StoreMount(std::int64_t playerId, const Bridge::PlayerMount& mount);
    void Notice(std::int64_t playerId, const KnownSkin& skin, const Bridge::PlayerMount& mount);
    void OnGuilds(const Bridge::Guilds& guilds);
    void OnPlayersInfo(const Bridge::PlayersInfo& profiles);
    void OnBattleLog(const Bridge::BattleLog& battles);

    std::vector<std::uint64_t> _dummySkinValues =
        Field("_dummySkinValues", std::vector<std::uint64_t>{0, 43, 44, 45, 42, 46, 0});

    std::unordered_map<std::int64_t, SkinData> _skins;
    std::unordered_map<std::int64_t, Bridge::PlayerMount> _mounts;
    int _handledGuilds = 0, _handledProfiles = 0, _handledBattles = 0;  // the highest update numbers
};

}  // namespace Velmora
