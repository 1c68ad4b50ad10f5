#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {
class MultiSwitch;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

namespace Bridge {
class GiftToSend;
}
class PlayerToHelp;

// A card with one of the gifts that a roll offers, and the player whom it would help.
class GiftPresenter : public Component {
public:
    void Setup(const Bridge::GiftToSend* gift, int number);  // may be null; the number counts from 1
    void SendGift();

    // From idle it is either shown, as the chosen one, or hidden.
    void Idle();
    void Show();
    void Hide();

protected:
    void OnDisable() override { Idle(); }

private:
    enum class State { Idle, Shown, Hidden };
    void Become(State state, const char* trigger);

    Ref<MultiSwitch> _giftIcon = Field("_giftIcon");
    Ref<PlayerToHelp> _player = Field("_player");
    Ref<TextSetter> _rewardAmount = Field("_rewardAmount");
    Event<> _giftSendEvent = Field("_giftSendEvent");        // the server has taken it
    Event<> _giftRefusedEvent = Field("_giftRefusedEvent");  // it can be sent again
    Ref<Animator> _animator = Field("_animator", SameObject);

    int _number = 0;
    State _state = State::Idle;
};

// Gives each card the gift that the root has for its place.
void ShowGiftSelection(const std::vector<Ref<GiftPresenter>>& presenters);

}  // namespace Velmora
