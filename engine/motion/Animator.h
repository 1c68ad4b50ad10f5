// Plays clips: timelines that call operations at their moments and move properties meanwhile. A screen sets triggers
// and values; the template says which clip they start.
//
//     "Animator": { "_clips": [
//         { "_loops": true, "_motions": { "_property": "rotation", "_from": 0, "_to": 360, "_seconds": 2 } },
//         { "_when": "face=3", "_moments": { "_call": "Face.SetState(3)" } },
//         { "_when": ["show", "isRare=true"],
//           "_motions": { "_target": "Card", "_property": "scale", "_to": 1.2, "_seconds": 0.4 },
//           "_moments": { "_at": 0.4, "_call": "Card.OnShown" } } ] }
#pragma once
#include "engine/motion/Clip.h"

namespace Engine {

class ClipSet;

// When a trigger is set or a value changes, the first clip starts that names it and whose conditions all hold. It
// starts inside the call and takes the place of the one that is playing. A clip without `_when` starts when the
// animator is enabled, unless another one is waiting. All this holds for each `_layer` by itself, so a face and a
// movement can play at the same time.
//
// A clip that `_returns` gives way once it is over or, if it loops, once its conditions no longer hold. Then the first
// loop of its layer starts that also `_returns` and whose conditions hold, or else the clip without `_when`.
//
// Switching it off makes it forget everything. What it is told while it is off waits until it is enabled.
class Animator : public Component {
public:
    void SetTrigger(const std::string& name);  // stays set until a clip that names it starts
    void ResetTrigger(const std::string& name);
    void SetBool(const std::string& name, bool value) { SetValue(name, value); }
    void SetInteger(const std::string& name, int value) { SetValue(name, value); }
    void SetFloat(const std::string& name, float value) { SetValue(name, value); }

    // What was never set is false or 0.
    bool GetBool(const std::string& name) const { return ValueOf(name) != 0; }
    int GetInteger(const std::string& name) const { return static_cast<int>(ValueOf(name)); }
    float GetFloat(const std::string& name) const { return static_cast<float>(ValueOf(name)); }

    void Advance(double seconds);  // brings the playing clips forward at once
    std::string CurrentClip(const std::string& layer = Clip::BaseLayer) const;  // the `_name` of the one started last

    // Adds these clips behind its own, in place of the former set; either may be null. A clip of `over` takes the place
    // of the one with its `_name`. The values stay, and the layers of the former set go on as after a clip that
    // returns.
    void SetClips(const ClipSet* set, const ClipSet* over = nullptr);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Parameter {
        double Value = 0;
        bool IsTrigger = false;
    };
    struct Playback {
        explicit Playback(std::shared_ptr<Engine::Clip> clip) : Clip(std::move(clip)), Run(*Clip) {}
        std::shared_ptr<Engine::Clip> Clip;
        ClipRun Run;
    };
    using Clips = std::vector<std::shared_ptr<Clip>>;
    static Clips Shared(std::vector<Clip> clips);

    double ValueOf(const std::string& name) const;
    bool ConditionsHold(const Clip& clip) const;
    void SetValue(const std::string& name, double value);
    void StartClipsFor(const std::string& name);
    void StartRestingClips();
    std::shared_ptr<Clip> RestingClipOf(const std::string& layer) const;
    void Start(std::shared_ptr<Clip> clip);
    Routine Play(std::shared_ptr<Playback> playback);

    Clips _clips = Shared(Field("_clips"));
    const std::size_t _ownClipCount = _clips.size();  // those of a set follow
    std::map<std::string, Parameter> _parameters;
    // By layer. Shared with whoever is advancing one, since its moments may replace it.
    std::map<std::string, std::shared_ptr<Playback>> _playing;
    double _headStart = 0;  // seconds that were asked for before it was enabled
};

}  // namespace Engine
