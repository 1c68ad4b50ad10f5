#pragma once
#include "engine/content/Template.h"
#include "engine/motion/Clip.h"

namespace Engine {

// Clips in a file of their own, each under its name: a kind of asset. Any number of animators may play them. With `use`
// one set builds on another, and null takes a clip out.
//
//     { "use": "ui_shared/HeroClips", "Idle": null, "BattleIdle": { "_loops": true, "_tracks": [ … ] } }
class ClipSet {
public:
    // The names in the clips are looked up from that object, inside the call. Faults are logged as for a template.
    std::vector<Clip> ClipsFor(SceneObject& object) const;

private:
    friend void ReadValue(const Value& value, ClipSet& target);
    Template _file;
};
void ReadValue(const Value& value, ClipSet& target);

}  // namespace Engine
