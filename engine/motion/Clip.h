// The timelines that an Animator plays. Animator.h shows how they are written.
#pragma once
#include "engine/motion/Motion.h"

namespace Engine {

// "show": that trigger is set, or that value is not 0. "face=3", "open=false", "speed>0.5", "lives<1": a comparison.
struct ClipCondition {
    bool HoldsFor(double value) const;

    std::string Name;
    char Comparison = 0;  // '=', '<', '>', or none
    double Number = 0;
};
void ReadValue(const Value& value, ClipCondition& target);

// Beside "_motions" a clip may have "_tracks". Each leads one property from where it is through keys of [time, value]:
//
//     { "_target": "Arm", "_property": "rotation", "_keys": [[0.2, -60], [0.3, 40], [0.6, 0]] }
struct Clip {
    struct Moment {
        double At = Field("_at");  // seconds from the beginning
        Event<> Call = Field("_call");
    };
    Clip();

    static constexpr const char* BaseLayer = "Base Layer";

    std::string Name = Field("_name");
    std::string Layer = Field("_layer", BaseLayer);
    std::vector<ClipCondition> When = Field("_when");
    double Seconds = Field("_seconds");  // at least up to its last moment and the end of its last motion
    bool Loops = Field("_loops");
    bool Returns = Field("_returns");
    std::vector<Moment> Moments = Field("_moments");  // in the order of time
    std::vector<Motion> Motions = Field("_motions");  // in the order of their delays
    Engine::Clock Clock = Clock::Game;                // that of its motions
};

// One run through a clip, which must outlive it.
class ClipRun {
public:
    explicit ClipRun(Clip& clip) : _clip(clip), _motions(clip.Motions.size()) {}

    // Calls each moment on the way, with the properties as they are at its time. Rounds of a loop that lie wholly
    // on the way are left out.
    void Advance(double seconds);
    void End() { _isOver = true; }  // also from one of its own moments: nothing more is called or moved
    bool IsOver() const { return _isOver; }
    Engine::Clock Clock() const { return _clip.Clock; }

private:
    struct MotionState {
        std::optional<MotionValue> Start;  // taken when its delay is over
        bool HasArrived = false;
    };
    void PlayUpTo(double time);
    void MoveTo(double time);

    Clip& _clip;
    std::vector<MotionState> _motions;
    std::size_t _nextMoment = 0;
    double _time = 0;
    bool _isOver = false;
};

}  // namespace Engine
