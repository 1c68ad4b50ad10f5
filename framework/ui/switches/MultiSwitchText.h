#pragma once
#include "framework/ui/switches/BasicMultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Tessane {

// Gives a text setter the text of its state. One whose DefaultValue has "{0}" in it waits for SetText.
class MultiSwitchText : public BasicMultiSwitch {
public:
    struct TextSetterConfig {
        std::string TranslationTag = Field("TranslationTag");
        std::string DefaultValue = Field("DefaultValue");
    };

    const std::vector<TextSetterConfig>& TextConfigs() const { return _texts; }

    template <class... Values>
    void SetText(const Values&... values) {
        if (_textSetter) _textSetter->SetText(values...);
    }

private:
    void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override;

    Ref<TextSetter> _textSetter = Field("_textSetter", SameObject);
    std::vector<TextSetterConfig> _texts = Field("_texts");
};

}  // namespace Tessane
