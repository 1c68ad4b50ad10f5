#include "localserver/world/Subject.h"

#include <algorithm>
#include <cassert>

namespace Server {

namespace {

std::vector<Subject>& KnownSubjects() {
    static std::vector<Subject> known;
    return known;
}

[[maybe_unused]] bool HasAnswer(const Task& task) {
    return std::ranges::any_of(
        Subjects(), [&](const Subject& subject) { return std::ranges::count(subject.Tasks, task.Name, &Task::Name); });
}

}  // namespace

Registered::Registered(Subject subject) {
    assert(std::ranges::none_of(subject.Tasks, HasAnswer) && "a second subject can only make an addition to a task");
    std::vector<Subject>& known = KnownSubjects();
    const auto place = std::ranges::upper_bound(known, subject.Stage, {}, &Subject::Stage);
    known.insert(place, std::move(subject));
}

const std::vector<Subject>& Subjects() { return KnownSubjects(); }

}  // namespace Server
