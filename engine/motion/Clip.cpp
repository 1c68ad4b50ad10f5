/*
 * Reads clips and their conditions from the template and plays a clip along its time. The
 * constructor sorts moments and motions and works out the length; ClipRun relies on that order.
 * Advance moves the clock and wraps loops, PlayUpTo calls the moments that are due, and MoveTo
 * brings the motions to a given time.
 */
#include "engine/motion/Clip.h"

#include <charconv>

namespace Engine {

namespace {

std::optional<double> NumberIn(std::string_view text) {
    // Gives 1 or 0, so isRare=true matches what SetBool stores.
    if (text == "true" || text == "false") return text == "true";
    double number = 0;
    const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
    return error == std::errc() && end == text.end() ? std::optional(number) : std::nullopt;
}

void ReadTrack(const Value& track, std::vector<Motion>& motions) {
    const Fields::Record record(&track);
    double former = 0;
    for (const Value* key : Fields::Items(Fields::Record::Find("_keys"))) {
        const auto parts = Fields::Items(key);
        // A key without exactly two parts gets -1, which is below any former time, so the one
        // check below rejects it before parts[1] is read. Keys at 0, 0.5 and 2 give motions with
        // delays 0, 0 and 0.5 that last 0, 0.5 and 1.5.
        const double time = parts.size() == 2 ? Fields::Make<double>(*parts[0]) : -1;
        if (time < former) return Fault("the keys of a track are [time, value], in the order of time");
        motions.emplace_back(former, time - former, *parts[1]);
        former = time;
    }
}

}  // namespace

bool ClipCondition::HoldsFor(double value) const {
    // Decimal values are set as floats, and 0.1f is not the 0.1 of the template.
    const bool isEqual = value == Number || value == static_cast<float>(Number);
    switch (Comparison) {
        case '=': return isEqual;
        case '<': return value < Number && !isEqual;
        // 0.1f is about 0.1000000015; without isEqual, speed>0.1 would hold for a value set to
        // 0.1f.
        case '>': return value > Number && !isEqual;
        default: return value != 0;
    }
}

void ReadValue(const Value& value, ClipCondition& target) {
    const auto text = Fields::Make<std::string>(value);
    if (!Fields::IsText(value)) return;
    const auto sign = text.find_first_of("=<>");
    const std::string name = text.substr(0, sign);
    // Splits at the first sign, so speed>=0.5 leaves "=0.5", which is no number and is refused.
    const std::optional<double> number = sign == text.npos ? 0 : NumberIn(std::string_view(text).substr(sign + 1));
    if (name.empty() || name.find_first_of(" !") != name.npos || !number)
        return Fault('"' + text + "\" is not a condition like show, face=3 or speed>0.5");
    target = {name, sign == text.npos ? '\0' : text[sign], *number};
}

Clip::Clip() {
    for (const Value* track : Fields::Items(Fields::Record::Find("_tracks"))) ReadTrack(*track, Motions);
    std::ranges::stable_sort(Moments, {}, &Moment::At);
    std::ranges::stable_sort(Motions, {}, &Motion::Delay);
    // A longer given length stays. Otherwise, a moment at 0.4 and a motion of 0.5 after a delay of
    // 0.2 make it 0.7.
    if (!Moments.empty()) Seconds = std::max(Seconds, Moments.back().At);
    for (const Motion& motion : Motions) Seconds = std::max(Seconds, motion.Delay + motion.Seconds);

    if (!Motions.empty()) Clock = Motions.front().Clock;
    if (std::ranges::any_of(Motions, [this](const Motion& motion) { return motion.Clock != Clock; }))
        Fault("the motions of a clip must agree in _realTime");
    // Advance takes the remainder by this length, and with 0 that would be NaN.
    if (Loops && Seconds <= Time::Slack) {
        Fault("a clip that loops must take some time");
        Loops = false;
    }
}

void ClipRun::Advance(double seconds) {
    _time += std::max(seconds, 0.0);
    // Plays to the end of the round before wrapping, so its last moments are not lost. A moment
    // may end the run, hence the check that follows.
    PlayUpTo(std::min(_time, _clip.Seconds));
    if (_isOver || _time + Time::Slack < _clip.Seconds) return;
    if (!_clip.Loops) return End();

    // With a length of 2, going from 1.9 to 4.5 plays up to 2 and then from 0 to 0.5; the full
    // round between is skipped, moments included. The slack lets a time just short of the end
    // count as 0.
    _time = std::max(std::fmod(_time + Time::Slack, _clip.Seconds) - Time::Slack, 0.0);
    _nextMoment = 0;
    std::ranges::fill(_motions, MotionState());
    PlayUpTo(_time);
}

void ClipRun::PlayUpTo(double time) {
    while (_nextMoment < _clip.Moments.size() && _clip.Moments[_nextMoment].At <= time + Time::Slack) {
        // Counted before the call, so that an Advance from inside it does not repeat the moment.
        // The motions are brought to the moment's time first, so the call finds them as they are
        // then.
        Clip::Moment& moment = _clip.Moments[_nextMoment++];
        MoveTo(moment.At);
        if (_isOver) return;
        moment.Call();
    }
    MoveTo(time);
}

void ClipRun::MoveTo(double time) {
    for (std::size_t i = 0; i < _motions.size() && !_isOver; ++i) {
        const Motion& motion = _clip.Motions[i];
        MotionState& state = _motions[i];
        const double passed = time - motion.Delay;
        // An arrived motion is not applied again, so it cannot overwrite a later one on the same
        // property.
        if (state.HasArrived || passed + Time::Slack < 0) continue;
        if (!state.Start) state.Start = motion.StartValue();
        // With a delay of 0.2 and a length of 0.4, time 0.3 gives a share of 0.25. A motion of
        // length 0 arrives at once, which avoids the division by 0.
        state.HasArrived = passed + Time::Slack >= motion.Seconds;
        motion.Apply(*state.Start, state.HasArrived ? 1 : static_cast<float>(std::max(passed, 0.0) / motion.Seconds));
    }
}

}  // namespace Engine
