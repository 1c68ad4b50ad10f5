#pragma once
#include "engine/scene/Component.h"
#include "framework/ui/texts/TextValue.h"

namespace Tessane {

// Fills a format with values and writes it into a label, again after each change of language. The format is the
// translation of the tag, or else "_textFormat". One without places needs no call: it is written on waking.
//
//     _energy->SetText(energy, limit);      // "{0} / {1}"; without a format the values are joined by spaces
//     _sender->SetText(EscapeTags(name));   // the label reads tags in values too
//     _time->SetText([seen] { return TimeFormatter::TimeTillNow(seen, FindLocalization()); });  // its words follow too
class TextSetter : public Component {
public:
    const std::string& TranslationTag() const { return _translationTag; }
    const std::string& TextFormat() const { return _textFormat; }
    bool IsTagValid() const { return !_translationTag.empty(); }

    // `textFormat` stands in where the tag has no text. Writes nothing: SetText follows.
    void Setup(std::string_view translationTag, std::string_view textFormat = {});

    // Numbers, texts and optionals of them, or a function that makes a text. A format that they cannot fill is shown as
    // it is, with an Error.
    template <class... Values>
    void SetText(const Values&... values) {
        Write({TextValue(values)...});
    }

    void DEBUG_SetDefaultText();  // shows the format itself

protected:
    void OnWake() override;

private:
    void FollowLanguage();
    void Write(std::initializer_list<TextValue> parameters);
    void Write();
    std::string Fill(const std::vector<std::string>& texts) const;

    std::string _translationTag = Field("_translationTag");
    std::string _textFormat = Field("_textFormat");
    Ref<Label> _label = Field("_label", SameObject);
    TextFormatting _formatting = Field("_formatting", TextFormatting::None);
    std::vector<TextValue> _parameters;
};

}  // namespace Tessane
