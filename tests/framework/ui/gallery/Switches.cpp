/*
 * Shows samples of MultiSwitch in a grid, and the scroll parent of an object as text.
 * SwitchesSection adds one cell for each sample and asks a function for the template, since one
 * sample can be written only when the frame that will hold it is in place. The other samples come
 * ready from the section's own fields.
 */
#include "engine/content/Registered.h"
#include "engine/content/Template.h"
#include "engine/text/Label.h"
#include "framework/ui/scroll/ScrollRectEx.h"
#include "framework/ui/switches/MultiSwitch.h"

#include <fmt/format.h>

namespace Tessane {
namespace {

// Gives each sample a cell, with three copies of it: in two states, and in one outside its list.
class SwitchesSection : public Component {
    using SampleFor = std::function<Template(const SceneObject& frame)>;

    void OnStart() override {
        AddCell(WorldPositionSample);
        for (const Template& sample : _samples) AddCell([&](const SceneObject&) { return sample; });
    }

    void AddCell(const SampleFor& sampleFor) {
        const Ref<SceneObject> cell = Instantiate(_cell, Object());
        // The index counts all children of the section: 5 gives row 1, column 1. Rows go
        // downwards, hence the negative y.
        const int row = cell->SiblingIndex() / 4, column = cell->SiblingIndex() % 4;
        // Must come before the loop, because WorldPositionSample writes the frame's world position
        // into its template and would keep stale numbers if the cell moved later.
        cell->Placement.Position = cell->Placement.Size * Vector2{static_cast<float>(column), static_cast<float>(-row)};
        cell->SetActive(true);
        for (const int state : {0, 1, 9}) {
            SceneObject& frame = *cell->Find(std::to_string(state));
            const Ref<SceneObject> sample = Instantiate(sampleFor(frame), frame);
            sample->SetActive(true);
            sample->Get<MultiSwitch>()->SetState(state);
            cell->Find("Caption")->Get<Label>()->SetText(sample->Name);
        }
    }

    // Its numbers depend on where the section stands.
    static Template WorldPositionSample(const SceneObject& frame) {
        // The two points lie 16 to the left and right of the middle: for a middle of (100, 50)
        // they are (84, 50) and (116, 50). Doubled braces are how fmt writes a single one.
        const Vector2 middle = frame.WorldPosition();
        return Template::Parse("sample", fmt::format(R"({{ "name": "MultiSwitchWorldPosition", "size": [16, 16],
            "TessaneImage": {{}}, "MultiSwitchWorldPosition": {{ "_objects": [[{0}, {2}], [{1}, {2}]] }} }})",
                                                     middle.X - 16, middle.X + 16, middle.Y));
    }

    Template _cell = Field("_cell");
    std::vector<Template> _samples = Field("_samples");
};

// Where drags go cannot be seen, so this writes it out.
class ParentScrollName : public Component {
    void OnUpdate() override {
        const Ref<ScrollRectEx> parent = Object().Get<ScrollRectEx>()->GetParentScroll();
        Object().Get<Label>()->SetText(parent ? parent->Object().Name : "none");
    }
};

const Registered<SwitchesSection> section;
const Registered<ParentScrollName> parentScrollName;

}  // namespace
}  // namespace Tessane
