#pragma once
#include "engine/scene/Component.h"
#include "framework/ui/ILocalization.h"

namespace Velmora {

// The one alert banner. A new alert takes the place of the last, and stays for the whole delay; an empty one is
// ignored. An alert that says why the start is refused stays until the next attempt has succeeded or is refused too. By
// itself the banner shows the server's error texts and every ErrorEventData, and that a link to share has been copied.
//
//     ErrorNotifier::ShowAlert("I_NOT_ENOUGH_GEMS", missing);
class ErrorNotifier final : public Component {
public:
    template <class... Parameters>
    static void ShowAlert(std::string_view tag, const Parameters&... parameters) {
        const ILocalization* localization = FindLocalization();
        ShowAlertTranslated(localization ? localization->Translate(tag, parameters...) : "");
    }
    static void ShowAlertTranslated(std::string_view text);  // without a banner in the scene, only a line in the log

protected:
    void OnWake() override;

private:
    void Show(std::string_view text);
    void HideRefusal();
    void HideAfter(float seconds);

    Ref<SceneObject> _container = Field("_container");
    Ref<Label> _message = Field("_message");
    float _hideDelaySeconds = Field("_hideDelaySeconds", 2.0f);
    Latest _hiding;
    bool _isRefusal = false;  // the alert says why the start is refused
};

}  // namespace Velmora
