#pragma once
#include "framework/core/events/EventsHub.h"
#include "game/runtime/actions/Actions.h"
#include "game/runtime/actions/AskedIds.h"

#include <optional>

namespace Velmora {

namespace Bridge {
class PlayerMount;
struct PlayerSkin;
}  // namespace Bridge

// The player's account, profile and inbox, and the profiles of others. A call with an impossible id, or with nothing to
// do, is dropped silently, and its callback never runs.
class PlayerActions final : public Actions {
public:
    using Actions::Actions;

    // Logs in with the stored token; without one it raises GameStateCreatePlayer. Only a success calls `onFinish`, and
    // then raises `finishEvent`, or GameStatePlayerLoggedIn if there is none.
    void CreateOrLoginPlayer(std::optional<AnyEvent> finishEvent = {}, Callback<> onFinish = {});
    // Raises GameStatePlayerCreated, whose listeners find the new token stored. A refusal restarts the game.
    void CreatePlayer();

    // The verdict arrives in the root's CheckName. Only inside `onAnswer` is it sure to be about this name.
    void CheckPlayerName(std::string_view name, Callback<Verdict> onAnswer = {});
    void ChangePlayerName(std::string_view name, Callback<Verdict> onFinish = {});
    void SetPlayerLook(const std::vector<std::uint64_t>& lookIds);
    void ActivateMount(std::uint64_t mountId, Callback<Verdict> onFinished = {});
    void SetPlayerInfoMessage(std::string_view message);

    // For the look editor. A preview only changes the model, without an event. Its end announces the player.
    void PreviewLook(const Bridge::PlayerSkin& look);
    void KeepLook(const Bridge::PlayerSkin& look);  // and sends it
    void PreviewMount(const std::optional<Bridge::PlayerMount>& mount);
    void EndMountPreview();

    void GetHeroHistory(std::int64_t heroId);
    // With `checkInvitationStatus` the status of the former profile leaves the root first.
    void GetPlayerProfile(std::int64_t id, bool checkInvitationStatus = false, Callback<Verdict> onFinished = {});
    bool GetMissingProfile(std::int64_t id);  // like GuildActions::GetMissingGuild; true when it was sent
    void GetBossEventPlayersProfile(std::int64_t eventId);

    void ClaimDailyRewards(Callback<Verdict> onEnd = {});
    // Both mark the inbox message at once, without an event, and do nothing if it has that mark already.
    // A refused claim takes its mark back.
    void ClaimMessageRewards(std::int64_t messageId, Callback<Verdict> onFinished = {});
    void MarkMessageAsRead(std::int64_t messageId);

private:
    AskedIds _askedProfiles;
};

}  // namespace Velmora
