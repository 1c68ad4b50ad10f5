// Sparks, dust and the like. They start at the object's pivot and fly straight on in its own space.
//
//     "ParticleSystem": { "_burst": 12, "_rate": 0, "_lifetime": 0.4, "_speed": 200,
//                         "_startColor": "#ffcc00", "_colorOverLifetime": ["#ffffff", "#ffffff00"] }
#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Sprite.h"
#include "engine/effects/Gradient.h"

namespace Engine {

// Switching it off stops and clears it. The pointer goes through.
class ParticleSystem : public Graphic {
public:
    ParticleSystem();

    void Play();                          // emits the burst, and from then on the rate
    void Stop() { _isPlaying = false; }   // the living ones fly on
    void Clear() { _particles.clear(); }  // removes the living ones
    int ParticleCount() const { return static_cast<int>(_particles.size()); }

    Rect ScreenBounds(const Visual& visual) const override;
    void Draw(Painter& painter, const Visual& visual) override;

    Gradient StartColor = Field("_startColor");  // a new particle takes a colour from a random place in it
    Gradient ColorOverLifetime = Field("_colorOverLifetime");  // multiplies that colour
    Event<> OnStopped = Field("_onStopped");                   // its last particle has gone, and it emits no more

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    struct Particle {
        Vector2 Velocity;
        Color StartColor;
        float Age = 0;
    };
    void Emit(float age);
    float RandomShare();

    Sprite _sprite = Field("_sprite");  // without one they are squares
    bool _playsOnEnable = Field("_playsOnEnable", true);
    int _burst = Field("_burst", 0);
    float _rate = Field("_rate", 10.0f);         // in a second
    float _lifetime = Field("_lifetime", 1.0f);  // seconds
    float _speed = Field("_speed", 100.0f);      // of the fastest; the slowest have half of it
    float _size = Field("_size", 8.0f);
    bool _realTime = Field("_realTime");  // goes on while game time stands still

    std::vector<Particle> _particles;
    bool _isPlaying = false;
    float _due = 0;  // the share of a particle that the rate still owes
    std::uint32_t _seed;
};

}  // namespace Engine
