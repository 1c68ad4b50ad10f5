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

// When a trigger is set or a value changes, the first clip starts that names it and whose conditions all hold. It
// starts inside the call and takes the place of the one that is playing. A clip without `_when` starts when the
// animator is enabled, unless another one is waiting.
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

    void Advance(double seconds);  // brings the playing clip forward at once

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Parameter {
        double Value = 0;
        bool IsTrigger = false;
    };
    double ValueOf(const std::string& name) const;
    void SetValue(const std::string& name, double value);
    void StartClipFor(const std::string& name);
    void Start(Clip& clip);
    Routine Play(std::shared_ptr<ClipRun> run);

    std::vector<Clip> _clips = Field("_clips");
    std::map<std::string, Parameter> _parameters;
    std::shared_ptr<ClipRun> _run;  // shared with whoever is advancing it, since its moments may replace it
    double _headStart = 0;          // seconds that were asked for before it was enabled
};

}  // namespace Engine
