#pragma once
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// The choice of the language. Each row names its language in that language.
class LanguagePanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::LanguagePanel; }
    void ChooseLanguage(const std::string& language);

private:
    struct LanguageConfig {
        std::string Language = Field("Language");  // in lower case
        Ref<Engine::Label> Label = Field("Label");
        Ref<MultiSwitch> Switch = Field("Switch", Optional);
    };

    void OnEnable() override { ShowChosen(); }
    void ShowChosen();

    std::vector<LanguageConfig> _languages = Field("_languages");
};

}  // namespace Velmora
