/*
 * Keeps a selected index with its caption and builds the rows of the list anew at each opening.
 * Rows exist only while the list is open, so `_rows` also tells whether it is. Opening selects the
 * dropdown's object in Input, which is how Escape and the loss of selection reach it.
 */
#include "engine/input/Dropdown.h"

#include "engine/canvas/Display.h"
#include "engine/content/Registered.h"
#include "engine/input/Button.h"
#include "engine/input/Input.h"
#include "engine/input/Toggle.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"

namespace Engine {

static const Registered<Dropdown> registered{{"ToggleList", &Dropdown::ToggleList}};

void Dropdown::OnWake() {
    CloseList();
    SetSelectedIndex(_selectedIndex);
}

void Dropdown::SetOptions(std::vector<std::string> options) {
    CloseList();
    _options = std::move(options);
    SetSelectedIndex(_selectedIndex);
}

void Dropdown::SetSelectedIndex(int index) {
    // The lower bound comes last, so that no options give 0 and not -1. With three options, 7
    // becomes 2.
    index = std::max(std::min(index, static_cast<int>(_options.size()) - 1), 0);
    // Set even when the index stays, since SetOptions may have changed the text behind it.
    _caption->SetText(_options.empty() ? "" : _options[index]);
    if (std::exchange(_selectedIndex, index) != index) OnValueChanged(index);
}

void Dropdown::ToggleList() { _rows.empty() ? OpenList() : CloseList(); }

bool Dropdown::OnKey(const KeyEvent& event) {
    if (event.What != Key::Escape || _rows.empty()) return false;
    CloseList();
    return true;
}

void Dropdown::OpenList() {
    if (!IsEnabled() || _options.empty()) return;
    Input::Current().Select(&Object());  // to hear of a press elsewhere, and of being switched off
    for (int index = 0; index < std::ssize(_options); ++index) {
        const Ref<SceneObject> row = _rows.emplace_back(Instantiate(_optionTemplate, *_list));
        row->Name = _options[index];
        row->GetBelow<Label>()->SetText(_options[index]);
        row->GetBelow<Toggle>()->SetIsOn(index == _selectedIndex);
        // The list is closed first, so listeners to OnValueChanged find it closed.
        Listen(row->GetBelow<Button>()->OnClick, [this, index] {
            CloseList();
            SetSelectedIndex(index);
        });
        row->SetActive(true);
    }
    _list->SetActive(true);
    // The bounds read below need the rows laid out now.
    LayOutNow(*_list);
    PlaceList(/*isAbove=*/false);
    if (_list->WorldBounds().Min.Y < Scene::Current().Root().LocalRect().Min.Y) PlaceList(/*isAbove=*/true);
}

void Dropdown::CloseList() {
    _list->SetActive(false);
    // `_rows` is emptied before anything is destroyed; rows that are already gone are skipped.
    for (const Ref<SceneObject>& row : std::exchange(_rows, {}))
        if (row) row->Destroy();
}

void Dropdown::PlaceList(bool isAbove) {
    Placement& place = _list->Placement;
    // Below, the list's top edge lies on the dropdown's bottom edge; above, it is the other way
    // round.
    place.AnchorMin.Y = place.AnchorMax.Y = isAbove ? 1 : 0;
    place.Pivot.Y = isAbove ? 0 : 1;
}

}  // namespace Engine
