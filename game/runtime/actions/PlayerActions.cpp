/*
 * Sends the player's account, profile and inbox requests, and changes the model around them where
 * a screen should not wait for the answer. Start-up runs through game states: without a stored
 * token the login hands over to the creation of a player, and a finished login raises an event or
 * state for others to go on from. Several actions give IfLost a test on the model beside the
 * callback, which tells from the player's data whether the request took effect. Previews touch the
 * model alone, until keeping a look sends it.
 */
#include "game/runtime/actions/PlayerActions.h"

#include "framework/core/DevTools.h"
#include "framework/core/utils/Converter.h"
#include "framework/net/connection/GameState.h"
#include "game/model/Root.h"
#include "game/runtime/Game.h"
#include "game/runtime/GameStates.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/messages/BattleMessages.h"
#include "game/runtime/messages/PlayerMessages.h"

namespace Velmora {

namespace {

// False when there is no such message, or it bears the mark already.
bool Mark(Bridge::PlayerMessages& messages, std::int64_t messageId, Primitive<int> Bridge::PlayerMessage::*mark) {
    const auto message = messageId > 0 ? messages.Get(messageId) : nullptr;
    // A mark counts as set from 1 upwards, so a field at 0 becomes 1 here, and a second call for
    // the same message gets false.
    if (!message || (*message.*mark).Value > 0) return false;
    (*message.*mark).Set(1);
    return true;
}

}  // namespace

void PlayerActions::CreateOrLoginPlayer(std::optional<AnyEvent> finishEvent, Callback<> onFinish) {
    // Neither argument is kept on this path, so they do not carry over to a login after the
    // creation.
    if (LocalData().Token.Get().empty()) return RiseGameState<GameStateCreatePlayer>();

    const auto loggedIn = [this, finishEvent, onFinish] {
        // Both notes on the login come before `onFinish` and the event, so that whatever these
        // start already finds the login recorded.
        _gameplay.AppLaunchSend = true;
        _gameplay.NoteLogin();
        onFinish();
        if (finishEvent)
            Events().Rise(*finishEvent);
        else
            RiseGameState<GameStatePlayerLoggedIn>();
        // Asked once the login is announced. ServerActions sets the flag when the answer is in, so
        // later logins skip this.
        if (DevTools::Enabled && !_gameplay.ServerCommandsAdded) _gameplay.ServerActions.GetServerCommands();
    };
    // The first argument is true until a login succeeds. A failed attempt leaves AppLaunchSend
    // alone, so the retry still sends true.
    const Messages::PlayerInitMessage login(!_gameplay.AppLaunchSend, LocalData().PreferredLanguage.Get());
    // Must come before Send, since the expectation is tied to the id of this very message.
    _game.WholeWorld.ExpectFrom(login.Id(), /*namesAllBattles=*/true);
    Send(login, Late([this, loggedIn](bool success) { success ? loggedIn() : _game.RetryLater(); }));
}

void PlayerActions::CreatePlayer() {
    // A stored token already stands for a player, so a second creation stops here without raising
    // a state.
    if (!LocalData().Token.Get().empty()) return _logger.Error("cannot create player, token already exists");

    const auto answered = [this](bool success) {
        if (success) {
            _logger.Info("player created");
            RiseGameState<GameStatePlayerCreated>();
        } else {
            _logger.Error("player creation failed");
            _game.Restart();  // no token will come, and the screens would wait for it for ever
        }
    };
    Send(Messages::CreatePlayerMessage(LocalData().PreferredLanguage.Get()), Late(answered), Blocking::Yes);
}

void PlayerActions::CheckPlayerName(std::string_view name, Callback<Verdict> onAnswer) {
    if (!name.empty()) Send(Messages::CheckNameMessage(name, LocalData().PreferredLanguage.Get()), onAnswer);
}

void PlayerActions::ChangePlayerName(std::string_view name, Callback<Verdict> onFinish) {
    // Owns a trimmed copy, since the test can run after the caller's text is gone. For " Ann " it
    // waits for the model to say "Ann".
    const auto hasIt = [this, name = std::string(Converter::Trim(name))] { return Data().Player.Name.Value == name; };
    Send(Messages::ChangePlayerName(name), IfLost(hasIt, onFinish), Blocking::Yes);
}

void PlayerActions::SetPlayerLook(const std::vector<std::uint64_t>& lookIds) {
    SendChoice([lookIds] { return Messages::PlayerSetSkinMessage(lookIds); }, Changed::Player);
}

void PlayerActions::ActivateMount(std::uint64_t mountId, Callback<Verdict> onFinished) {
    if (mountId == 0) return;
    // A mount missing from the inventory counts as 0 copies, so using up the last one, from 1 to
    // none, still shows as a decrease.
    const auto copies = [this, mountId] {
        const auto mount = Data().SkinsInventory.Get(mountId);
        return mount ? mount->Amount.Value : 0;
    };
    // `before` is counted here, ahead of Send. With 3 copies before, the activation counts as done
    // once the model has 2.
    const auto isUsedUp = [copies, before = copies()] { return copies() < before; };
    Send(Messages::PlayerActivateMountMessage(mountId), IfLost(isUsedUp, onFinished));
}

void PlayerActions::SetPlayerInfoMessage(std::string_view message) {
    // The lambda owns the text, as it may build the message after the caller's view has ended.
    SendChoice([text = std::string(message)] { return Messages::PlayerSetInfoMessage(text); }, Changed::Player);
}

void PlayerActions::PreviewLook(const Bridge::PlayerSkin& look) {
    if (Data().Player.Skin.Present()) Data().Player.Skin.Set(look);
}

void PlayerActions::KeepLook(const Bridge::PlayerSkin& look) {
    if (!Data().Player.Present()) return;
    // The model gets the look before the announcement below, so listeners redraw with the new one.
    PreviewLook(look);
    const auto ids = look.GetRawData();
    SetPlayerLook({ids.begin(), ids.end()});
    Announce(Data().Player);
}

void PlayerActions::PreviewMount(const std::optional<Bridge::PlayerMount>& mount) { Data().Player.ForcedMount = mount; }

void PlayerActions::EndMountPreview() {
    if (!Data().Player.Present()) return;
    PreviewMount(std::nullopt);
    Announce(Data().Player);
}

void PlayerActions::GetHeroHistory(std::int64_t heroId) {
    if (heroId > 0) Send(Messages::PlayerGetHistoryMessage(heroId));
}

void PlayerActions::GetPlayerProfile(std::int64_t id, bool checkInvitationStatus, Callback<Verdict> onFinished) {
    // Comes before the check of the id, so even a call with id 0 clears the former profile.
    if (checkInvitationStatus) Data().LatestViewedPlayerProfile.Clear();
    if (id <= 0) return;
    // Noted before the answer arrives, so GetMissingProfile does not ask again meanwhile. This
    // method itself repeats the request whenever it is called.
    _askedProfiles.Add(id);
    Send(Messages::PlayerGetProfileMessage(id, checkInvitationStatus), onFinished);
}

bool PlayerActions::GetMissingProfile(std::int64_t id) {
    if (id <= 0 || _askedProfiles.Contain(id)) return false;
    GetPlayerProfile(id);
    return true;
}

void PlayerActions::GetBossEventPlayersProfile(std::int64_t eventId) {
    Send(Messages::GetBossEventPlayersProfileMessage(eventId));
}

void PlayerActions::ClaimDailyRewards(Callback<Verdict> onEnd) {
    const auto isTaken = [this] { return Data().Player.DailyRewardTaken.Value; };
    Send(Messages::CollectDailyRewardsMessage(), IfLost(isTaken, onEnd));
}

void PlayerActions::ClaimMessageRewards(std::int64_t messageId, Callback<Verdict> onFinished) {
    if (!Mark(Data().PlayerMessages, messageId, &Bridge::PlayerMessage::Taken)) return;
    const auto answered = [this, messageId, onFinished](Verdict verdict) {
        // Looks the message up again by its id, as it may have left the inbox while the claim was
        // under way. Only a refusal resets the mark, which makes another claim possible.
        if (const auto message = Data().PlayerMessages.Get(messageId); message && !verdict) message->Taken.Set(0);
        onFinished(verdict);
    };
    const auto isTaken = [this, messageId] {
        const auto message = Data().PlayerMessages.Get(messageId);
        return message && message->Taken.Value > 0;
    };
    Send(Messages::ClaimPlayerMessageRewardsMessage(messageId), IfLost(isTaken, Late(answered)));
}

void PlayerActions::MarkMessageAsRead(std::int64_t messageId) {
    // Mark gives true only for the first reading, so opening the message again sends nothing.
    if (Mark(Data().PlayerMessages, messageId, &Bridge::PlayerMessage::Read))
        SendChoice([messageId] { return Messages::MarkMessageAsReadMessage(messageId); }, Changed::Nothing);
}

}  // namespace Velmora
