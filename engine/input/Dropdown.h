#pragma once
#include "engine/content/Template.h"

namespace Engine {

// Shows one of several options. A button that calls ToggleList opens a list of all of them below it, or above it where
// the screen ends. The list closes with a choice, a press elsewhere or the back key.
//
// The list is a child with a layout group. Each of its rows is a copy of "_optionTemplate" and is named after its
// option; it has a Button, a Label, and a Toggle that is on for the selected one.
class Dropdown : public Component {
public:
    void SetOptions(std::vector<std::string> options);
    int SelectedIndex() const { return _selectedIndex; }
    void SetSelectedIndex(int index);  // is kept within the options; 0 when there are none
    void ToggleList();

    void OnDeselected() override { CloseList(); }
    bool OnKey(const KeyEvent& event) override;

    Event<int> OnValueChanged = Field("_onValueChanged");  // also when code changes it

protected:
    void OnWake() override;

private:
    void OpenList();
    void CloseList();
    void PlaceList(bool isAbove);

    std::vector<std::string> _options = Field("_options");
    int _selectedIndex = Field("_selectedIndex", 0);
    Ref<Label> _caption = Field("_caption");
    Ref<SceneObject> _list = Field("_list");
    Template _optionTemplate = Field("_optionTemplate");
    std::vector<Ref<SceneObject>> _rows;
};

}  // namespace Engine
