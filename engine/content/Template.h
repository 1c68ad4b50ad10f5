// Templates: parsed files from which any number of copies is made. A template is data; it is never live itself.
//
//     { "name": "GiftSlot", "size": [600, 90],
//       "Image": { "_color": "#334455" },
//       "GiftSlot": { "_sender": "Avatar", "_energy": "Energy" },
//       "children": [
//         { "name": "Avatar", "use": "Widgets/UserAvatar", "position": [-250, 0] },
//         { "name": "Energy", "Label": {}, "TextSetter": { "_textFormat": "+{0}" } },
//         { "name": "Open", "Button": { "_onClick": "GiftSlot.ShowPreview" } } ] }
//
// Capitals are components. The rest belongs to the object: name, active, children, and its Placement as anchorMin,
// anchorMax (or anchor, for both), pivot, position and size (or offsetMin and offsetMax), scale, rotation.
//
// A reference is the name of an object: the nearest one, looked for below the component's own object, then below its
// parent, and so on up to the root. "Row/Icon" is an Icon below a Row. "Icon:Animator" chooses among
// several components that would do.
//
// `use` takes over another template; what stands beside it goes on top, and children with the same name become one.
#pragma once
#include "engine/scene/Component.h"

namespace Engine {

class Template {
public:
    Template() = default;

    // By its path among the Resources. Empty when there is none, or when it is unreadable, which is logged.
    static Template Load(const std::string& path);
    static Routine LoadNextFrame(std::string path, Callback<Template> onLoaded);
    // From a text that is no resource. `path` names it in faults.
    static Template Parse(const std::string& path, std::string_view text);

    explicit operator bool() const { return _root != nullptr; }
    bool operator==(const Template& other) const { return _root == other._root; }
    const std::string& Path() const { return _path; }
    const Value* Root() const { return _root.get(); }
    int Id() const;  // from 1, the same for the whole run; 0 for an empty one

private:
    friend class Resources;
    friend void ReadValue(const Value& value, Template& target);
    std::shared_ptr<const Value> _root;
    std::string _path;
    bool _isInPlace = false;
};
void ReadValue(const Value& value, Template& target);  // a path, or the template itself in place

// The copy is switched off: set it up, then SetActive(true). Missing when the template is empty. Faults are logged
// with file, object and field, and the rest is made.
Ref<SceneObject> Instantiate(const Template& source, SceneObject& parent);

}  // namespace Engine
