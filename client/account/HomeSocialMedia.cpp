#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "engine/motion/TweenAnimation.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"

namespace Velmora {

// The home screen's drawer of links. A press anywhere else closes it.
class HomeSocialMedia : public Component {
public:
    void Show() {
        _opened = _wasTouch = true;  // the press that opens it is not one to test
        _show->Restart();
    }
    void Hide() {
        if (std::exchange(_opened, false)) _hide->PlayBackwards();
    }

private:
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
