#include "engine/motion/ClipSet.h"

#include "engine/content/AssetBundle.h"
#include "engine/content/Reading.h"

namespace Engine {

static const RegisteredAssetKind<ClipSet> registered;

std::vector<Clip> ClipSet::ClipsFor(SceneObject& object) const {
    std::vector<Clip> clips;
    if (!_file) return clips;
    Reading reading(_file);
    reading.Object = &object;
    for (const auto& [name, clip] : Fields::Members(*_file.Root()))
        if (!Fields::IsNull(*clip)) clips.emplace_back(Fields::Make<Clip>(*clip)).Name = name;
    reading.ConnectReferences();
    return clips;
}

void ReadValue(const Value&, ClipSet& target) { target._file = Reading::Innermost()->Source; }

}  // namespace Engine
