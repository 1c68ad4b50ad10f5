#pragma once
#include "devtools/bugreport/BugReporter.h"
#include "engine/scene/Component.h"

namespace Engine {
class RawImage;
}

namespace Velmora {

class BugReporterInitializer;

// The form in which a tester reports a bug. Each opening takes the logs and a picture of that moment.
class BugReporterScreen : public Component {
public:
    void Initialize(Ref<BugReporterInitializer> dataProvider);  // without the developer tools it never opens

    void Open() { Object().SetActive(true); }
    void OnClickSend();
    void OnClickCancel();

private:
    void OnWake() override;
    void OnEnable() override;

    void Clear();
    void ShowContent(Sprite screenshot);
    std::string BuildDescription() const;
    void OnSent(bool hasArrived);

    Ref<SceneObject> _content = Field("_content");
    Ref<InputField> _name = Field("_name"), _title = Field("_title"), _description = Field("_description");
    Ref<RawImage> _screenshot = Field("_screenshot");
    Ref<SceneObject> _sending = Field("_sending");
    Ref<SceneObject> _nameRequired = Field("_nameRequired"), _titleRequired = Field("_titleRequired");
    Ref<SceneObject> _notSent = Field("_notSent");

    Ref<BugReporterInitializer> _dataProvider;
    BugReporter _bugReporter;
    std::string _logs;
};

}  // namespace Velmora
