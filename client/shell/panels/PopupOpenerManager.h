#pragma once
#include "client/shell/panels/HomePopup.h"

namespace Velmora {

// On the home screen: asks its openers in turn until one shows a popup, and begins anew when that is closed, and when
// gifts or the season have changed. It waits for the end of a tutorial, and while the player looks at another screen.
// An answer that comes after it was disabled does not count.
class PopupOpenerManager : public Component {
protected:
    void OnEnable() override;

private:
    enum class State { Opening, Opened, Closed };

    void StartPass();
    Routine Pass();
    void AskOpener();
    void OnOpenerAnswered(bool hasOpened);
    Routine AskAfterLateAnswer();
    void OnPopupClosed();

    std::vector<Ref<HomePopupOpener>> _popupOpeners = Field("_popupOpeners");
    Latest _pass;
    State _state = State::Closed;
    std::size_t _index = 0;
    bool _isAsking = false;    // an answer that comes now is not late
    bool _beginsAnew = false;  // with the first opener, after the late answer
};

}  // namespace Velmora
