/*
 * Sends out particles in random directions and drops each one when it reaches its lifetime. A
 * particle stores only velocity, colour and age; Draw works out its place as velocity times age,
 * so an update only has to add to the ages. Play starts the emission and OnUpdate carries it on.
 */
#include "engine/effects/ParticleSystem.h"

#include "engine/canvas/Painter.h"
#include "engine/content/Registered.h"
#include "engine/scene/Time.h"

#include <random>

namespace Engine {

static const Registered<ParticleSystem> registered{
    {"Play", &ParticleSystem::Play}, {"Stop", &ParticleSystem::Stop}, {"Clear", &ParticleSystem::Clear}};

// Seeded by the object, so that two systems differ and a picture of a test is the same in every run.
ParticleSystem::ParticleSystem() : _seed(Object().InstanceId()) { SetCatchesPointer(false); }

void ParticleSystem::Play() {
    _isPlaying = true;
    _due = 0;
    for (int i = 0; i < _burst; ++i) Emit(0);
}

void ParticleSystem::OnEnable() {
    // When Play was called before the enabling, there is no second burst.
    if (_playsOnEnable && !_isPlaying) Play();
}

void ParticleSystem::OnDisable() {
    Stop();
    Clear();
}

void ParticleSystem::OnUpdate() {
    const auto seconds = static_cast<float>(_realTime ? Time::RealDelta() : Time::Delta());
    // Ageing comes before emitting, because new particles already get their age from Emit. At a
    // rate of 10 and a frame of 0.25 seconds, 2.5 are due: two leave with ages 0.15 and 0.05, and
    // 0.5 is carried over. Capping the time at one lifetime spares particles that would be dead on
    // arrival.
    for (Particle& particle : _particles) particle.Age += seconds;
    // Each is as old as if it had come on time, or a slow frame would send out a ring.
    if (_isPlaying)
        for (_due += _rate * std::min(seconds, _lifetime); _due >= 1; --_due) Emit((_due - 1) / _rate);
    const auto gone = std::erase_if(_particles, [this](const Particle& particle) { return particle.Age >= _lifetime; });
    // Told only in the update that removes the last particle; Clear does not tell.
    if (gone > 0 && _particles.empty() && (!_isPlaying || _rate <= 0)) OnStopped();
}

void ParticleSystem::Emit(float age) {
    const float angle = RandomShare() * 360 * RadiansPerDegree, speed = Lerp(_speed / 2, _speed, RandomShare());
    _particles.push_back({Vector2{std::cos(angle), std::sin(angle)} * speed, StartColor.At(RandomShare()), age});
}

float ParticleSystem::RandomShare() {
    // The result is also the next seed, so the calls form one sequence. It is never 0, and the
    // share can reach 1.
    _seed = static_cast<std::uint32_t>(std::minstd_rand(_seed)());
    return static_cast<float>(_seed) / static_cast<float>(std::minstd_rand::max());
}

Rect ParticleSystem::ScreenBounds(const Visual& visual) const {
    // No particle outruns the top speed for a whole lifetime: 100 * 1 + 8 / 2 gives 104.
    const float reach = _particles.empty() ? 0 : _speed * _lifetime + _size / 2;
    return visual.ToScreen.Bounds(Rect{}.Grown({reach, reach}));
}

void ParticleSystem::Draw(Painter& painter, const Visual& visual) {
    const Rect box = Rect{}.Grown({_size / 2, _size / 2});
    for (const Particle& particle : _particles)
        painter.Draw(_sprite, box.Moved(particle.Velocity * particle.Age), visual,
                     GetColor() * particle.StartColor * ColorOverLifetime.At(particle.Age / _lifetime));
}

}  // namespace Engine
