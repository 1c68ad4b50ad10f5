#pragma once
#include "framework/net/mirror/Primitive.h"

#include <memory>

namespace Engine {
template <class... Args>
class Event;
}

namespace Tessane {

enum class Change { Arrived, Updated, ByClient };  // by the first update, by a later one, by the client

// Belongs to one object, not to its content: a copy starts empty, and an assignment leaves it as it is.
template <class T>
struct NotCopied {
    NotCopied() = default;
    NotCopied(const NotCopied&) noexcept {}
    NotCopied& operator=(const NotCopied&) noexcept { return *this; }

    T Value{};
};

// An entity, a list or a map. A copy has content of its own and no listeners, so an update can be read into it
// without anybody noticing.
class Branch : public MirrorNode {
public:
    Branch() = default;
    Branch(const Branch&) = default;
    Branch& operator=(const Branch&) = default;
    virtual ~Branch() = default;

    // Raised behind OnUpdate, while the rest of the update may still be unread. Listeners must not change the tree.
    Event<>& AfterUpdateEvent() const;

protected:
    // Comes after each change, Clear too: forget here what was computed from the content. An update tells the
    // children first; a change by the client tells only the branch on which it was called.
    virtual void OnUpdate(Change) {}

    void Finish(int updateNumber, Change change) {
        _updateNumber = updateNumber;
        OnUpdate(change);
        if (_afterUpdate.Value) RaiseAfterUpdate();
    }
    void FinishReading(int updateNumber) { Finish(updateNumber, Present() ? Change::Updated : Change::Arrived); }

private:
    void RaiseAfterUpdate() const;

    mutable NotCopied<std::shared_ptr<Event<>>> _afterUpdate;  // made for the first listener
};

}  // namespace Tessane
