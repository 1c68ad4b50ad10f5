#pragma once
#include "engine/scene/Owner.h"
#include "framework/core/log/ILogger.h"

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
//   4. Its callback learns the verdict once the answer is in the root, and before the root's listeners hear of it. An
//      answer that is lost with its connection is a refusal too, and then the new login tells how things are.
class Actions : public Owner {
public:
    Actions(Gameplay& gameplay, Game& game) : _gameplay(gameplay), _game(game) {}

    void Initialize(const ILogger& logger);  // until then it logs nothing

protected:
    enum class Blocking { No, Yes };  // whether the player's input waits for the answer
    enum class Changed { Nothing, Player, OwnGuild, Gifts, Applications, Invitations };

    void Send(NetworkMessage message, Callback<bool> answered = {}, Blocking blocking = Blocking::No,
              Changed changed = Changed::Nothing);
    void Send(NetworkMessage message, Changed changed);

    Callback<bool> OnSuccess(Callback<> onSuccess, Callback<> onError = {});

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
