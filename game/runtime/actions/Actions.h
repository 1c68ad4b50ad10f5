#pragma once
#include "engine/scene/Owner.h"
#include "framework/core/log/ILogger.h"
#include "game/runtime/actions/Verdict.h"

namespace Tessane {
class EventsHub;
class NetworkMessage;
}  // namespace Tessane

namespace Velmora {

class Game;
class Gameplay;
class LocalDataManager;
namespace Bridge {
class Root;
}

// The base of the action objects. Every action goes the same way:
//   1. It checks what the client can check. If that fails, it logs why and sends nothing.
//   2. It may change the model at once, and names what it has changed: after a refusal it asks the server for that.
//   3. It sends one message.
//   4. Its callback learns the verdict once the answer is in the root, and before the root's listeners hear of it.
//
// If the answer is lost with its connection, the callback waits for the answer to the next login or resume. By then the
// root shows whether the server has done it all the same, and an action that uses IfLost reports that as a success.
class Actions : public Owner {
public:
    Actions(Gameplay& gameplay, Game& game) : _gameplay(gameplay), _game(game) {}

    void Initialize(const ILogger& logger);  // until then it logs nothing

protected:
    enum class Blocking { No, Yes };  // whether the player's input waits for the answer
    enum class Changed { Nothing, Player, OwnGuild, Gifts, Applications, Invitations };

    void Send(NetworkMessage message, Callback<Verdict> answered = {}, Blocking blocking = Blocking::No,
              Changed changed = Changed::Nothing);
    void Send(NetworkMessage message, Changed changed);
    // For a choice that holds from now on, such as a new look. Its screen has closed by then, so if the message gets
    // lost, it is sent again after the next login, unless that is another player's.
    void SendChoice(const std::function<NetworkMessage()>& choice, Changed changed);

    Callback<Verdict> OnSuccess(Callback<> onSuccess, Callback<> onError = {});

    // Gives Send an `answered` that learns the truth about a lost answer. Use it for what costs or pays something, or
    // can be done only once. After a loss `isDone` looks into the fresh root; if it finds the thing done, `answered`
    // hears that it was accepted. If a login does not bring what `isDone` looks for, `question` asks for that first.
    using Look = std::function<bool()>;
    Callback<Verdict> IfLost(Look isDone, Callback<Verdict> answered, std::function<NetworkMessage()> question = {});

    NetworkMessage QuestionForApplications();

    // Tells the listeners of a member of the root that the action has changed it.
    template <class Member>
    void Announce(const Member& member) const {
        Announce(typeid(Member), &member);
    }

    Bridge::Root& Data() const;
    LocalDataManager& LocalData() const;
    EventsHub& Events() const;

    Gameplay& _gameplay;
    Game& _game;
    LoggerWrapper _logger;

private:
    void AskFor(Changed changed);
    void Announce(std::type_index type, const void* member) const;
};

}  // namespace Velmora
