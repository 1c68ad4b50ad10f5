// Requests about players: the login, profiles, gifts, rewards and the inbox.
#pragma once
#include "framework/net/messages/NetworkMessage.h"

namespace Velmora::Messages {

// ---- Getting in. `language` is the one that the player prefers, not the device's.

struct CreatePlayerMessage : UnLoggedMessage {
    explicit CreatePlayerMessage(std::string_view language);
};

// The login. `reportLaunch` tells the server how the application was started.
struct PlayerInitMessage : LoggedMessage {
    PlayerInitMessage(bool reportLaunch, std::string_view language);
};

// Asks for the player's current state.
struct PlayerVoidMessage : LoggedMessage {
    PlayerVoidMessage() : LoggedMessage("player/void") {}
};

// ---- Profiles

struct CheckNameMessage : UnLoggedMessage {
    CheckNameMessage(std::string_view name, std::string_view language);
};

struct ChangePlayerName : LoggedMessage {
    explicit ChangePlayerName(std::string_view name) : LoggedMessage("player/changename") { Add("name", name); }
};

struct PlayerSetInfoMessage : LoggedMessage {
    explicit PlayerSetInfoMessage(std::string_view info) : LoggedMessage("player/setinfo") { Add("info", info); }
};

struct PlayerSetSkinMessage : LoggedMessage {
    explicit PlayerSetSkinMessage(const std::optional<std::vector<std::uint64_t>>& skinIds);
};

struct PlayerActivateMountMessage : LoggedMessage {
    explicit PlayerActivateMountMessage(std::uint64_t skinId);
};

struct PlayerGetProfileMessage : LoggedMessage {
    PlayerGetProfileMessage(std::int64_t playerId, bool checkInvitationStatus);
};

struct PlayerGetHistoryMessage : LoggedMessage {
    explicit PlayerGetHistoryMessage(std::int64_t playerId);
};

struct PlayerGetIndividualSeasonRankingMessage : LoggedMessage {
    PlayerGetIndividualSeasonRankingMessage() : LoggedMessage("player/getindividualseasonranking") {}
};

// ---- Gifts, rewards and the inbox

struct PlayerGetGiftsMessage : LoggedMessage {
    PlayerGetGiftsMessage() : LoggedMessage("player/getgifts") {}
};

struct PlayerCollectGiftMessage : LoggedMessage {
    explicit PlayerCollectGiftMessage(std::int64_t giftId);
};

struct CollectDailyRewardsMessage : LoggedMessage {
    CollectDailyRewardsMessage() : LoggedMessage("player/collectdailyreward") {}
};

// A tier of each track; 0 for none.
struct ClaimSeasonPassRewardsMessage : LoggedMessage {
    ClaimSeasonPassRewardsMessage(int rewardNo, int premiumNo);
};

struct MarkMessageAsReadMessage : LoggedMessage {
    explicit MarkMessageAsReadMessage(std::int64_t messageId);
};

struct ClaimPlayerMessageRewardsMessage : LoggedMessage {
    explicit ClaimPlayerMessageRewardsMessage(std::int64_t messageId);
};

}  // namespace Velmora::Messages
