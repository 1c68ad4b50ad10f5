#include "engine/motion/Animator.h"

#include "engine/content/Registered.h"

namespace Engine {

static const Registered<Animator> registered{{"SetTrigger", &Animator::SetTrigger},
                                             {"ResetTrigger", &Animator::ResetTrigger}};

void Animator::SetTrigger(const std::string& name) {
    _parameters[name] = {.Value = 1, .IsTrigger = true};
    StartClipFor(name);
}

void Animator::ResetTrigger(const std::string& name) {
    const auto found = _parameters.find(name);
    if (found != _parameters.end() && found->second.IsTrigger) _parameters.erase(found);
}

void Animator::SetValue(const std::string& name, double value) {
    const auto [known, isNew] = _parameters.try_emplace(name);
    if (!isNew && known->second.Value == value) return;
    known->second = {.Value = value};
    StartClipFor(name);
}

double Animator::ValueOf(const std::string& name) const {
    const auto found = _parameters.find(name);
    return found == _parameters.end() ? 0 : found->second.Value;
}

void Animator::Advance(double seconds) {
    if (!IsEnabled())
        _headStart += seconds;
    else if (const auto run = _run)
        run->Advance(seconds);
}

void Animator::OnEnable() {
    if (_run)
        Run(Play(_run));
    else if (const auto idle = std::ranges::find_if(_clips, [](const Clip& clip) { return clip.When.empty(); });
             idle != _clips.end())
        Start(*idle);
    _headStart = 0;
}

void Animator::OnDisable() {
    _parameters.clear();
    if (const auto run = std::exchange(_run, nullptr)) run->End();
}

void Animator::StartClipFor(const std::string& name) {
    const auto holds = [this](const ClipCondition& condition) { return condition.HoldsFor(ValueOf(condition.Name)); };
    for (Clip& clip : _clips)
        if (std::ranges::count(clip.When, name, &ClipCondition::Name) > 0 && std::ranges::all_of(clip.When, holds))
            return Start(clip);
}

void Animator::Start(Clip& clip) {
    for (const ClipCondition& condition : clip.When) ResetTrigger(condition.Name);
    if (_run) _run->End();
    _run = std::make_shared<ClipRun>(clip);
    if (IsEnabled()) Run(Play(_run));
}

Routine Animator::Play(std::shared_ptr<ClipRun> run) {
    run->Advance(std::exchange(_headStart, 0));
    while (!run->IsOver()) {
        co_await Frames(1);
        run->Advance(run->Clock() == Clock::Game ? Time::Delta() : Time::RealDelta());
    }
}

}  // namespace Engine
