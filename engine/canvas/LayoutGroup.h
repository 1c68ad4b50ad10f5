#pragma once
#include "engine/scene/Component.h"

namespace Engine {

enum class LayoutDirection { Vertical, Horizontal, Grid };
constexpr std::string_view NamesOf(LayoutDirection) { return "Vertical Horizontal Grid"; }

struct Padding {
    float Left = 0, Top = 0, Right = 0, Bottom = 0;
};
void ReadValue(const Value& value, Padding& target);  // [left, top, right, bottom], or one number for all

// Places the active children one after the other, from the top or from the left; a grid fills rows with as many cells
// as its width takes.
//
// Along the direction, a child gets the size that it prefers (a LayoutElement, a text), or keeps its own. Across it,
// the child's anchors place it: one that is stretched lies between the paddings, all others stay where they are.
// A group among them that comes out with no size takes no spacing either.
class LayoutGroup : public Component {
public:
    void ArrangeWidths() override;
    void Arrange() override;

    LayoutDirection Direction = Field("_direction", LayoutDirection::Vertical);
    float Spacing = Field("_spacing", 0.0f);
    Engine::Padding Padding = Field("_padding");
    Vector2 CellSize = Field("_cellSize", Vector2{100, 100});
    bool CentersRows = Field("_centersRows", false);  // of a grid, which otherwise begin at the left
    bool FitsContent = Field("_fitsContent", false);  // takes the height that the children need, a row the width
    // For a row: its children get the heights that they prefer, and the row that of the tallest, with the padding.
    bool FitsTallestChild = Field("_fitsTallestChild", false);

private:
    float ArrangeColumn();  // these answer how much room the children take
    float ArrangeRow();
    float ArrangeGrid();
    float ArrangeHeightsInRow();
};

}  // namespace Engine
