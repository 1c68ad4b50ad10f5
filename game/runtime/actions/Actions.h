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
//   2. It may change the model at once, and names what it has changed: after a refusal the server is asked how that is.
//   3. It sends one message.
//   4. Its callback learns the verdict once the answer is in the root, and before the root's listeners hear of it. When
//      the answer is lost with its connection, that is the answer to the next login or resume: by then the root tells
//      whether the server has done it all the same, and IfLost makes a success of that.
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
    // For how players want something to be from now on. The screen has closed, so what gets lost goes out once more,
    // unless another player is the next to log in.
    void SendChoice(const std::function<NetworkMessage()>& choice, Changed changed);

    Callback<Verdict> OnSuccess(Callback<> onSuccess, Callback<> onError = {});

    // For what costs, pays or can be done only once. `isDone` reads the fresh root after a loss: what it finds done was
    // accepted. What a login does not tell is asked for first, by `question`.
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
