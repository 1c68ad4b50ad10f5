#pragma once
#include "framework/core/threading/LockedObject.h"

#include <vector>

namespace Tessane {

// Keeps the newest `size` elements, for any thread. What is asked of an empty buffer is T's default. A slot keeps its
// value when the element is popped or dropped, so that GetNext can hand it out for reuse.
template <class T>
class ConcurrentCircularBuffer {
public:
    explicit ConcurrentCircularBuffer(std::size_t size) : _ring(Ring{std::vector<T>(size + 1)}) {}

    int Size() const {
        return _ring.Get([](const Ring& ring) { return ring.Capacity(); });
    }
    int Count() const {
        return _ring.Get([](const Ring& ring) { return ring.Count; });
    }
    bool ContainsData() const { return Count() > 0; }
    bool IsFull() const { return Count() == Size(); }

    void Push(T element) {  // drops the oldest when the buffer is full
        _ring.Invoke([&](Ring& ring) {
            ring.Slots[ring.SlotOf(ring.Count)] = std::move(element);  // that one is always free
            ++ring.Count;
            if (ring.Count > ring.Capacity()) ring.DropOldest();
        });
    }
    T Pop() {  // the oldest
        return _ring.Get([&](Ring& ring) {
            T oldest = Get(0);
            if (ring.Count > 0) ring.DropOldest();
            return oldest;
        });
    }

    T Get(int index) const {  // counted from the oldest; past Count it is the slot's old value
        return _ring.Get([&](const Ring& ring) { return ring.Count > 0 ? ring.At(index) : T{}; });
    }
    T GetLast() const {  // the newest
        return _ring.Get([&](const Ring& ring) { return Get(ring.Count - 1); });
    }
    T GetNext() const {  // what the next Push will overwrite
        return _ring.Get([](const Ring& ring) { return ring.At(ring.Count); });
    }
    void ForEach(auto action) const {  // oldest first, under the lock
        _ring.Invoke([&](const Ring& ring) {
            for (int index = 0; index < ring.Count; ++index) action(ring.At(index));
        });
    }

    void Reset() {  // empties it; the slots keep their values
        _ring.Invoke([](Ring& ring) { ring.Tail = ring.Count = 0; });
    }
    void Clear() {
        _ring.Invoke([](Ring& ring) { ring = Ring{std::vector<T>(ring.Slots.size())}; });
    }

private:
    struct Ring {
        int Capacity() const { return static_cast<int>(Slots.size()) - 1; }
        std::size_t SlotOf(std::size_t index) const { return (Tail + index) % Slots.size(); }
        T At(int index) const { return Slots[SlotOf(index)]; }
        void DropOldest() {
            Tail = SlotOf(1);
            --Count;
        }

        std::vector<T> Slots;  // one more than the capacity: the next slot never holds an element
        std::size_t Tail = 0;  // the slot of the oldest
        int Count = 0;
    };

    LockedObject<Ring> _ring;
};

}  // namespace Tessane
