#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

// The base of the popups that the home screen's queue opens: it tells the queue when the player closes it. Its settings
// must allow simple closing. A screen with a Config derived from this one hands the base's part on:
//
//     HomePopup::Setup(HomePopup::Config(own), tabIndex);
class HomePopup : public GamePanel {
public:
    struct Config {
        Callback<> OnClose = {};  // once; not when the screen is closed by force
    };
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Close() override;

private:
    Callback<> _onClose;
};

// Nothing lies over the home screen, and no screen is being loaded.
bool IsWayFreeForPopup(const SceneObject& onHomeScreen);

// One place in the home screen's queue. Each pass begins with the first opener, so an opener that has shown its popup
// must decline afterwards.
class HomePopupOpener : public Component {
public:
    // Calls `onOpen` exactly once, now or later, with whether it opens a popup. Only if it does, it calls `onClose`
    // when the popup has closed.
    virtual void OpenPopup(Callback<bool> onOpen, Callback<> onClose) = 0;

protected:
    // The callback for a question to the server. `goOn` is called after the answer, even if that is a refusal, once the
    // way is free for a popup. It is never called after the home screen has gone.
    auto AfterAnswer(std::function<void()> goOn) {
        RunUntilDisabled(_waiting, WaitForAnswer(std::move(goOn)));
        return Late(_question, [this] { NoteAnswer(); });
    }

private:
    Routine WaitForAnswer(std::function<void()> goOn);
    void NoteAnswer() { _isAnswered = true; }

    Latest _waiting, _question;
    bool _isAnswered = false;
};

}  // namespace Velmora
