#pragma once
#include "framework/core/threading/LockedObject.h"

#include <algorithm>
#include <deque>
#include <optional>
#include <stdexcept>
#include <vector>

namespace Tessane {

// First in, first out, for any thread. Each operation is one step under the queue's lock; so are the predicates and
// actions it is given, which may read the queue but must not change it.
template <class T>
class ConcurrentQueue {
public:
    int Count() const {
        return _queue.Get([](const Queue& queue) { return static_cast<int>(queue.size()); });
    }

    void Enqueue(T item) {
        _queue.Invoke([&](Queue& queue) { queue.push_back(std::move(item)); });
    }
    void EnqueueFirst(T item) {
        _queue.Invoke([&](Queue& queue) { queue.push_front(std::move(item)); });
    }
    // Before the first element that `accepts`; at the back when there is none.
    void EnqueueBefore(T item, auto accepts) {
        _queue.Invoke([&](Queue& queue) { queue.insert(std::ranges::find_if(queue, accepts), std::move(item)); });
    }

    std::optional<T> TryDequeue() {
        return _queue.Get([](Queue& queue) -> std::optional<T> {
            if (queue.empty()) return std::nullopt;
            T first = std::move(queue.front());
            queue.pop_front();
            return first;
        });
    }
    T Dequeue() { return TryDequeue().value_or(T{}); }

    T Peek() const {  // throws std::logic_error when the queue is empty
        return _queue.Get([](const Queue& queue) {
            if (queue.empty()) throw std::logic_error("the queue is empty");
            return queue.front();
        });
    }
    T Peek(auto accepts) const { return FirstOrDefault(accepts); }
    T FirstOrDefault(auto accepts) const {
        return _queue.Get([&](const Queue& queue) {
            const auto found = std::ranges::find_if(queue, accepts);
            return found != queue.end() ? *found : T{};
        });
    }

    // The elements end outside the lock, so their destructors may use the queue.
    void Clear() {
        _queue.Get([](Queue& queue) { return std::exchange(queue, Queue()); });
    }

    std::vector<T> CopyToArray() const {
        return _queue.Get([](const Queue& queue) { return std::vector<T>(queue.begin(), queue.end()); });
    }
    void ExecuteForEach(auto action) const {
        _queue.Invoke([&](const Queue& queue) { std::ranges::for_each(queue, action); });
    }

private:
    using Queue = std::deque<T>;
    LockedObject<Queue> _queue;
};

}  // namespace Tessane
