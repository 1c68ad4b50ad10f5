/*
 * Chooses and runs one clip per layer. Setting a trigger or value leads to StartClipsFor, which
 * picks the clips whose conditions now hold; Start ends the layer's former run, puts the new one
 * into _playing and, when enabled, runs it through Play. Play advances it each frame and hands the
 * layer to its resting clip if the clip returns. Moments can call back into the animator at any
 * advance, so loops that may trigger them go over copies.
 */
#include "engine/motion/Animator.h"

#include "engine/content/Registered.h"
#include "engine/motion/ClipSet.h"

namespace Engine {

static const Registered<Animator> registered{{"SetTrigger", &Animator::SetTrigger},
                                             {"ResetTrigger", &Animator::ResetTrigger}};

Animator::Clips Animator::Shared(std::vector<Clip> clips) {
    Clips shared;
    for (Clip& clip : clips) shared.push_back(std::make_shared<Clip>(std::move(clip)));
    return shared;
}

void Animator::SetTrigger(const std::string& name) {
    _parameters[name] = {.Value = 1, .IsTrigger = true};
    StartClipsFor(name);
}

void Animator::ResetTrigger(const std::string& name) {
    const auto found = _parameters.find(name);
    if (found != _parameters.end() && found->second.IsTrigger) _parameters.erase(found);
}

void Animator::SetValue(const std::string& name, double value) {
    const auto [known, isNew] = _parameters.try_emplace(name);
    // A name set for the first time goes on even with 0, so it can start a clip that waits for 0.
    if (!isNew && known->second.Value == value) return;
    known->second = {.Value = value};
    StartClipsFor(name);
}

double Animator::ValueOf(const std::string& name) const {
    const auto found = _parameters.find(name);
    return found == _parameters.end() ? 0 : found->second.Value;
}

bool Animator::ConditionsHold(const Clip& clip) const {
    return std::ranges::all_of(clip.When, [this](const ClipCondition& one) { return one.HoldsFor(ValueOf(one.Name)); });
}

void Animator::Advance(double seconds) {
    if (!IsEnabled())
        _headStart += seconds;
    else
        for (const auto& [layer, playback] : std::map(_playing)) playback->Run.Advance(seconds);
}

std::string Animator::CurrentClip(const std::string& layer) const {
    const auto found = _playing.find(layer);
    return found == _playing.end() ? "" : found->second->Clip->Name;
}

void Animator::SetClips(const ClipSet* set, const ClipSet* over) {
    // The animator's own clips come first, so taking from the back removes just those of the
    // former set. A layer that was playing one of them becomes free for StartRestingClips below.
    for (; _clips.size() > _ownClipCount; _clips.pop_back()) {
        const auto playing = _playing.find(_clips.back()->Layer);
        if (playing == _playing.end() || playing->second->Clip != _clips.back()) continue;
        playing->second->Run.End();
        _playing.erase(playing);
    }
    if (!set) return;
    std::vector<Clip> clips = set->ClipsFor(Object());
    // A clip of `over` whose name is not in `set` is left out.
    if (over)
        for (Clip& clip : over->ClipsFor(Object()))
            if (const auto same = std::ranges::find(clips, clip.Name, &Clip::Name); same != clips.end())
                *same = std::move(clip);
    for (auto& clip : Shared(std::move(clips))) _clips.push_back(std::move(clip));
    if (IsEnabled()) StartRestingClips();
}

void Animator::OnEnable() {
    // Clips started while it was off sit in _playing without a routine and get it here. They go
    // first, so that the resting clips fill just the layers still free; the saved seconds come
    // last, when there is something to advance.
    for (const auto& [layer, playback] : std::map(_playing)) Run(Play(playback));
    StartRestingClips();
    if (const double headStart = std::exchange(_headStart, 0); headStart > 0) Advance(headStart);
}

void Animator::OnDisable() {
    _parameters.clear();
    for (const auto& [layer, playback] : std::exchange(_playing, {})) playback->Run.End();
}

void Animator::StartClipsFor(const std::string& name) {
    std::map<std::string, std::shared_ptr<Clip>> chosen;  // all of them first: a start uses its trigger up
    for (const auto& clip : _clips)
        if (std::ranges::count(clip->When, name, &ClipCondition::Name) > 0 && ConditionsHold(*clip))
            chosen.try_emplace(clip->Layer, clip);
    // With a returning loop for speed>0, setting speed from 1 to 0 brings in the resting clip,
    // unless a clip was already chosen for the layer. If there is no resting clip, the loop plays
    // on.
    for (const auto& [layer, playback] : _playing)
        if (const Clip& clip = *playback->Clip; clip.Returns && clip.Loops && !ConditionsHold(clip))
            chosen.try_emplace(layer, RestingClipOf(layer));
    for (const auto& [layer, clip] : chosen)
        if (clip) Start(clip);
}

// Only in layers that have no clip yet.
void Animator::StartRestingClips() {
    // Checked anew for each clip, since a start can call moments that fill a layer or switch the
    // animator off.
    for (const auto& clip : Clips(_clips))
        if (IsEnabled() && !_playing.contains(clip->Layer) && clip == RestingClipOf(clip->Layer)) Start(clip);
}

// A returning loop whose conditions hold wins over a clip without conditions, even one listed
// earlier. With speed>0 on the loop, speed 1 gives the loop and speed 0 the other.
std::shared_ptr<Clip> Animator::RestingClipOf(const std::string& layer) const {
    std::shared_ptr<Clip> idle;
    for (const auto& clip : _clips) {
        if (clip->Layer != layer) continue;
        if (clip->When.empty() && !idle) idle = clip;
        if (!clip->When.empty() && clip->Loops && clip->Returns && ConditionsHold(*clip)) return clip;
    }
    return idle;
}

void Animator::Start(std::shared_ptr<Clip> clip) {
    // ResetTrigger leaves plain values alone, so it can be given every condition. This comes
    // before the run, so a trigger set again by one of the clip's moments is kept.
    for (const ClipCondition& condition : clip->When) ResetTrigger(condition.Name);
    std::shared_ptr<Playback>& playing = _playing[clip->Layer];
    if (playing) playing->Run.End();
    playing = std::make_shared<Playback>(std::move(clip));
    if (IsEnabled()) Run(Play(playing));
}

// Takes the playback by value, so clip and run stay alive after _playing has let go of them. The
// first Advance(0) plays what is due at the start within the call, not a frame later.
Routine Animator::Play(std::shared_ptr<Playback> playback) {
    ClipRun& run = playback->Run;
    run.Advance(0);
    while (!run.IsOver()) {
        co_await Frames(1);
        run.Advance(run.Clock() == Clock::Game ? Time::Delta() : Time::RealDelta());
    }
    const Clip& clip = *playback->Clip;
    const auto playing = _playing.find(clip.Layer);
    // A run also ends when another clip replaces it. Then the layer holds a different playback,
    // which must not be pushed out by a resting clip.
    if (!clip.Returns || playing == _playing.end() || playing->second != playback) co_return;
    // A clip that is its own resting clip stays at its end instead of starting over and over.
    if (const auto resting = RestingClipOf(clip.Layer); resting && resting.get() != &clip) Start(resting);
}

}  // namespace Engine
