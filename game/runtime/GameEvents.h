// What the game, its rules and the screens tell each other on the events hub. An event without fields only says that
// something has happened. Its listeners read the model or the stored settings themselves.
#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Namespaces.h"

#include <cstdint>
#include <string>

namespace Velmora {

// ---- The course of the game

// Ends a soft reload and a background restore, in place of GameStatePlayerLoggedIn.
struct PlayerLoggedInEventData {};
// Follows PlayerLoggedInEventData. The open screens now ask for their data again.
struct RefreshDataEventData {};

struct ServerChangedEventData {
    std::string ServerType;
};

// Comes with every update of the player. There was a daily reload if the player's DailyReloadTimestamp is now later.
struct DailyReloadTimestampChangedEventData {
    std::int64_t PreviousReloadTimestamp = 0;
};

struct PaymentEventData {
    enum class StateType { Unknown, Started, Finished };
    friend constexpr std::string_view NamesOf(StateType) { return "Unknown Started Finished"; }

    StateType State = StateType::Unknown;
};

// ---- The tutorial

struct StopTutorialEventData {};
struct TutorialStoppedEventData {};
struct TutorialBlockedInputClicked {};

enum class CoverType { None, InputBlock, UI, All };
constexpr std::string_view NamesOf(CoverType) { return "None InputBlock UI All"; }

struct CoverEnabledEventData {
    CoverType Type = CoverType::None;
    bool Enabled = false;
    Engine::Color Color{};
    bool BlockRaycast = false;
};

// ---- What the player has seen, for the badges

struct ChatReadMessagesEventData {};
struct ChatTabOpenedEventData {
    int TabIndex = 0;
};
struct GiftsSeenEventData {};
struct SeenSkinsEventData {};
struct HeroPanelSeenEventData {};
struct HeroEditPanelSeenEventData {};
struct SeasonPointsChangedEventData {};
struct SeasonPassPanelSeenEventData {};
struct SeenPlayerRankingRewardsEventData {};
struct FriendsPanelSeenEventData {};
struct GuildApplicationSeenEventData {};
struct GuildInvitationsSeenEventData {};
struct GuildRecommendationSeenEventData {};
struct SeenOffersUpdatedEventData {};

// ---- Offers

struct ShopPromotionsChangedEventData {};
struct UpdateOffersEventData {};  // a list of offers is out of date

// ---- Choices of the player and of the developer. A hero's new look is in SkinChangedEventData.h.

struct SelectedEmojisChangedEvent {
    int ChangedSlotIndex = 0;
};
struct BattleUtilsEnabledEventData {
    bool Enabled = false;
};
struct DicesStyleEnforcedEvent {
    int Style = -1;  // -1: none
};

}  // namespace Velmora
