#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

// Gives a graphic one of a list of colours. An index outside the list takes the nearest.
class MaterialColorSetter : public Component {
public:
    void SetColor(int index);
    template <class Enum>
    requires std::is_enum_v<Enum>
    void SetColor(Enum value) { SetColor(static_cast<int>(value)); }

private:
    Ref<Graphic> _meshRenderer = Field("_meshRenderer", SameObject);
    std::vector<Color> _colors = Field("_colors");
};

}  // namespace Velmora
