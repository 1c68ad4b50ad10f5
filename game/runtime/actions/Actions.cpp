/*
 * Sends the requests of the action objects and sorts their outcomes into accepted, refused and
 * lost. `Send` is the hub: after a refusal it asks the server for the part of the root that the
 * action had changed, and after a loss it leaves the callback waiting with `_gameplay`.
 * `SendChoice` and `IfLost` build on it, one by sending again after a login, the other by looking
 * into the fresh root.
 */
#include "game/runtime/actions/Actions.h"

#include "framework/core/ServiceLocator.h"
#include "game/model/Root.h"
#include "game/runtime/Game.h"
#include "game/runtime/messages/GuildMessages.h"
#include "game/runtime/messages/PlayerMessages.h"

namespace Velmora {

void Actions::Initialize(const ILogger& logger) { _logger = logger.GetWrapper("ACTIONS"); }

void Actions::Send(NetworkMessage message, Callback<Verdict> answered, Blocking blocking, Changed changed) {
    const auto onAnswer = [this, answered, changed](bool success) {
        // Comes first, so that what `answered` or a new question does to the root no longer counts
        // as part of a complete answer.
        _game.WholeWorld.End();
        if (!success) AskFor(changed);
        answered(success);
    };
    const auto keep = [this, answered] { _gameplay.KeepWaiting(answered); };
    // The message is asked about this before the move below, which may leave it empty.
    const Callback<> onLost = message.IsAskedAnew ? Callback<>() : Late(keep);
    _game.NetworkClient.SendMessage(std::move(message), Late(onAnswer), blocking == Blocking::Yes, onLost);
}

void Actions::Send(NetworkMessage message, Changed changed) { Send(std::move(message), {}, Blocking::No, changed); }

void Actions::SendChoice(const std::function<NetworkMessage()>& choice, Changed changed) {
    // Sends without a callback, so a choice that is lost a second time is not sent a third time.
    const auto again = [=, this, player = Data().Player.Id.Value] {
        if (Data().Player.Id.Value == player) Send(choice(), changed);
    };
    const auto answered = [this, again](Verdict verdict) {
        if (verdict.IsLost()) _gameplay.DoWhenLoggedIn(Late(again));
    };
    Send(choice(), Late(answered), Blocking::No, changed);
}

void Actions::AskFor(Changed changed) {
    // These questions name no changed part of their own, so a refused one does not lead to
    // another.
    switch (changed) {
        case Changed::Nothing: return;
        case Changed::Player: return Send(Messages::PlayerVoidMessage());
        case Changed::OwnGuild: return Send(Messages::GuildGetOtherGuildMessage(Data().Player.GuildId.Value));
        case Changed::Gifts: return Send(Messages::PlayerGetGiftsMessage());
        case Changed::Applications: return Send(QuestionForApplications());
        case Changed::Invitations: return Send(Messages::GetInvitationListMessage());
    }
}

NetworkMessage Actions::QuestionForApplications() {
    Messages::GetApplicationListMessage question;
    _game.WholeWorld.ExpectPartFrom(question.Id(), [&list = Data().GuildApplicationList](bool isWhole) {
        list.ClearWhenKeysAreDifferentOnce = isWhole;
    });
    return question;
}

Callback<Verdict> Actions::OnSuccess(Callback<> onSuccess, Callback<> onError) {
    return Late([onSuccess, onError](bool success) { (success ? onSuccess : onError)(); });
}

Callback<Verdict> Actions::IfLost(Look isDone, Callback<Verdict> answered, std::function<NetworkMessage()> question) {
    return Late([=, this](Verdict verdict) {
        // After a full restart there is no player yet whom the root could tell of.
        if (!verdict.IsLost() || !_game.IsPlayerLoggedIn()) return answered(verdict);
        // `look` runs even if `question` is refused, and then judges by the root as it stands.
        const auto look = [=] { answered(isDone() ? Verdict(true) : Verdict::Lost()); };
        question ? Send(question(), Late(look)) : look();
    });
}

void Actions::Announce(std::type_index type, const void* member) const {
    // The pointer aims at the member but owns a share of the whole root, so the root lives at
    // least as long as the event.
    Events().Rise(AnyEvent(type, std::shared_ptr<const void>(_game.DataProvider.Data, member)));
}

Bridge::Root& Actions::Data() const { return *_game.DataProvider.Data; }

LocalDataManager& Actions::LocalData() const { return *_game.LocalData; }

EventsHub& Actions::Events() const { return Services::Core()->EventsHub; }

}  // namespace Velmora
