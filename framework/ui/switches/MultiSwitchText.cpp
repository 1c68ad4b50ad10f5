/*
 * Sets up the text setter with the tag and default of the new state, and shows the text at once if
 * it needs no values.
 */
#include "framework/ui/switches/MultiSwitchText.h"

#include "engine/content/Registered.h"

namespace Tessane {

static const Registered<MultiSwitchText> registered;

void MultiSwitchText::SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) {
    const TextSetterConfig* text = Changed(_texts, oldValue, newValue);
    if (!text || !_textSetter) return;
    _textSetter->Setup(text->TranslationTag, text->DefaultValue);
    // Only DefaultValue is searched, so a placeholder that stands in a translation alone doesn't
    // hold the text back.
    if (text->DefaultValue.find("{0}") == std::string::npos) _textSetter->SetText();
}

}  // namespace Tessane
