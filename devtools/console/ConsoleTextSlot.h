#pragma once
#include "engine/scene/Component.h"
#include "framework/core/log/ILogger.h"

namespace Velmora {

// One line of the console. The list's layout makes it as high as its text.
class ConsoleTextSlot : public Component {
public:
    void Set(Priority priority, const std::string& text);
    Color GetColor(Priority priority) const;  // white for one that the template leaves out

private:
    struct PriorityColor {
        Tessane::Priority Priority = Field("Priority");
        Engine::Color Color = Field("Color");
    };

    Ref<Label> _text = Field("_text", SameObject);
    std::vector<PriorityColor> _colors = Field("_colors");
};

}  // namespace Velmora
