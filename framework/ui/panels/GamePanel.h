#pragma once
#include "framework/ui/panels/PanelSettings.h"
#include "framework/ui/panels/PanelType.h"

#include <optional>

namespace Tessane {

class Slots;

// The base of all screens, on the root of the screen's template. The PanelsManager makes, shows, cleans and destroys
// it.
class GamePanel : public Component {
public:
    GamePanel();

    virtual PanelType Type() const { return {}; }
    // At each opening, before the screen is switched on; and when the player comes back to it, with the same values.
    virtual void Setup(const PanelConfig& config, int tabIndex);
    virtual void Close();                         // unless its settings forbid it
    virtual void OnAndroidBackButton();           // closes, unless its settings forbid it
    virtual void ChangeVisibility(bool visible);  // of its own canvas group, and of the cameras in it
    virtual void Clean();                         // empties its lists, again and again while it is kept off the stack

    bool IsVisible() const;
    bool IsClosed() const { return _isClosed; }  // until its next showing, though it may still be switched on
    // It takes no taps before its opening has ended, nor once it is closed, and still keeps them from what lies behind.
    void Affect(Visual& visual) const override;
    const PanelSettings& Settings() const { return *_settings; }
    int PanelTypeValue() const { return static_cast<int>(Type()); }

protected:
    // For a game whose screens have more settings.
    explicit GamePanel(std::unique_ptr<PanelSettings> settings) : _settings(std::move(settings)) {}

    // An empty routine: no animation. One that is brought to its end early must leave its last state behind.
    virtual Routine GenerateShowTween() { return {}; }
    virtual Routine GenerateHideTween() { return {}; }

    // Whatever the settings say. `lastWord` is called while the screen is still open, but what it asks of the manager
    // is done after the closing: so a screen that it opens stays.
    void ForceClose(std::function<void()> lastWord = {}) { CloseAction(Type(), std::move(lastWord)); }

private:
    friend class PanelsManager;

    void GenerateSettings(const PanelConfig& config) { _settings->GenerateSettings(config, *this); }
    // Both bring a running animation to its end first. False: there is no animation, and `onFinish` is not called.
    bool StartShowAnimation(Callback<> onFinish, bool instant);
    bool StartHideAnimation(Callback<> onFinish);
    void BeforeDestroy() { _currentTween.Stop(); }
    bool IsAnimating() const { return _currentTween.IsRunning(); }
    bool StartAnimation(Routine tween, Callback<> onFinish);

    std::unique_ptr<PanelSettings> _settings;
    Callback<PanelType, std::function<void()>> CloseAction;
    Latest _currentTween;
    int _showings = 0;  // so far
    bool _isClosed = false;

    // Looked up when they are first needed.
    Ref<CanvasGroup> _canvasGroup;
    std::optional<std::vector<Ref<Camera>>> _cameras;
    std::optional<std::vector<Ref<Slots>>> _slots;  // scrolled ones too
};

}  // namespace Tessane
