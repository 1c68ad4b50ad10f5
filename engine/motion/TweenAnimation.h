#pragma once
#include "engine/motion/Motion.h"

namespace Engine {

// A tween that is set in a template. It waits to be played, and then goes on whether its object is on or off.
// Starting one, in either direction, ends the others on the same target.
//
//     "TweenAnimation": { "_motion": { "_property": "scale", "_from": 0, "_to": 1, "_seconds": 0.3 },
//                         "_onFinish": "Popup.OnShown" }
class TweenAnimation : public Component {
public:
    void Play();           // on from where it stands; during the delay it shows its start value
    void PlayBackwards();  // from where it stands to the start value, without the delay
    void Restart();        // from the beginning. Without a `_from`, that is the property as it is now
    void Finish();         // jumps to where it is going
    void Stop();           // stays where it is
    bool IsPlaying() const { return _playing.IsRunning(); }

    // Also while it plays. False when the property takes another kind of value.
    bool SetEndValue(const MotionValue& value) { return _motion.SetEndValue(value); }

    Event<> FinishEvent = Field("_onFinish");  // it has reached its end value

private:
    struct Started {
        Ref<SceneObject> Target;
    };
    void Start(float goal);
    void GiveWay(const Started& other);
    Routine MoveTo(float goal);

    Motion _motion = Field("_motion");
    std::optional<MotionValue> _start;  // taken when it first plays
    float _time = 0;                    // as a share, from 0 to 1
    Latest _playing;
};

}  // namespace Engine
