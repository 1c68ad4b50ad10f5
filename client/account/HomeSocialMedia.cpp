#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "engine/motion/TweenAnimation.h"
#include "framework/ui/panels/CloseWithBackKey.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"

namespace Velmora {

// The home screen's drawer of links. A press anywhere else closes it.
class HomeSocialMedia : public Component {
public:
    void Show() {
        _wasTouch = true;  // the press that opens the drawer must not close it
        SetOpened(true);
        _show->Restart();
    }
    void Hide() {
        if (_opened) _hide->PlayBackwards();
        SetOpened(false);
    }

private:
    void SetOpened(bool isOpened) {
        _opened = isOpened;
        _content->Get<CloseWithBackKey>()->SetEnabled(isOpened);
    }
    void OnEnable() override { SetOpened(false); }
    void OnDisable() override { Hide(); }
    void OnLateUpdate() override {
        if (!_opened) return;
        const Input& input = Input::Current();
        const bool isPrimary = input.IsHeld(PointerButton::Primary) || input.PrimaryWentDown();
        const bool isTouch = isPrimary || input.IsHeld(PointerButton::Secondary);
        if (std::exchange(_wasTouch, isTouch) || !isTouch) return;
        if (!_content->WorldBounds().Contains(isPrimary ? input.PointerPosition() : Vector2{})) Hide();
    }

    Ref<SceneObject> _content = Field("_content");
    Ref<TweenAnimation> _show = Field("_show"), _hide = Field("_hide");
    bool _opened = false, _wasTouch = false;
};

// Shows the design of the icons that the server has chosen.
class HomeSocialMediaSwitcher : public Component {
    void OnEnable() override {
        _type->SetState(GameServices::Data()->StaticGameSettings.NewSocialMediaHomeIcons.Value);
    }

    Ref<MultiSwitch> _type = Field("_type");
};

static const Registered<HomeSocialMedia> registered{{"Show", &HomeSocialMedia::Show}, {"Hide", &HomeSocialMedia::Hide}};
static const Registered<HomeSocialMediaSwitcher> registeredSwitcher;

}  // namespace Velmora
