#pragma once
#include "client/shell/panels/PanelsManager.h"

namespace Tessane {
struct GameStateEventData;
}

namespace Velmora {

namespace Bridge {
class BattleMove;
class DeepLinkEnergy;
class DeepLinkStatus;
class LevelUpRewards;
class Player;
}  // namespace Bridge
struct DiceRollEventData;
struct RollResultEventData;

// Answers the game's states and the server's news with screens: it leads from a new player's creation to the first
// screen, and back to the loading screen. A restart, a maintenance and a required update end all that it has under way.
class ScreenFlow : public Owner {
public:
    explicit ScreenFlow(PanelsManager& panels);

private:
    struct PlatformAccounts {
        std::string FacebookId, FacebookToken, AppleId, GooglePlayId;
    };

    void OnGameState(const GameStateEventData& event);
    void StartOverWith(PanelType type, PanelConfig config = {});

    static PlatformAccounts SignedInAccounts();
    Routine LinkAndLogIn(PlatformAccounts accounts);
    Routine EnterGame();
    Routine Preload(PanelType type);
    void ShowFirstScreen();

    void RememberEditedLook();
    void KeepEditedLook();

    void OnPlayer(const Bridge::Player& player);
    void OnLevelUpRewards(const Bridge::LevelUpRewards& rewards);
    Routine ShowLevelUpWhenFree();
    void OnDiceRoll(const DiceRollEventData& roll);
    void OnBattleMove(const Bridge::BattleMove& move);
    void OnRollResult(const RollResultEventData& roll);
    void ShowLeftRoll();
    void OnDeepLinkEnergy(const Bridge::DeepLinkEnergy& energy);
    Routine ShowGiftAfterFirstScreen(std::int64_t energy);

    struct OpenRoll {
        const Bridge::BattleMove* Move = nullptr;  // the root's, once it has come
        bool WasLeft = false;
    };

    PanelsManager& _panels;
    Latest _linking, _linkQuestion, _linkAnswer, _entering, _preloadReport, _levelUp;
    std::vector<Latest> _gifts;
    std::optional<OpenRoll> _openRoll;  // until its result is shown, and after a crit also the new level
    bool _isPreloaded = false;
    bool _hasShownHome = false;                               // since the latest start
    bool _hasChosenFirstScreen = false, _wasInGuild = false;  // since this login
};

}  // namespace Velmora
