#pragma once
#include "engine/scene/Component.h"

namespace Engine {

class SpriteRenderer;
class SpriteSource;

// Gives the SpriteRenderer beside it one piece out of a SpriteSource: none, if that has no such piece. A clip changes
// the label by a moment: "Eyes.SetLabel(Closed)".
class SpriteResolver : public Component {
public:
    const std::string& Label() const { return _label; }
    void SetLabel(const std::string& label) { SetCategoryAndLabel(_category, label); }
    void SetCategoryAndLabel(const std::string& category, const std::string& label);
    void Resolve();

protected:
    void OnWake() override { Resolve(); }

private:
    Ref<SpriteRenderer> _renderer = Field("_renderer", SameObject);
    Ref<SpriteSource> _source = Field("_source", Optional);  // without one: the nearest above
    std::string _category = Field("_category"), _label = Field("_label");
};

}  // namespace Engine
