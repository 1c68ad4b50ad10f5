#pragma once
#include "engine/scene/Owner.h"

#include <map>

namespace Velmora {

// Makes one call of many requests in a frame. It is a member of whoever needs it, and its calls end with its owner.
//
//     _throttler.OncePerFrame<Bridge::BattleLog>(Late(&BattlePanel::Redraw));
class EventThrottler : public Owner {
public:
    // Runs the action in the next frame, in place of one that was asked for in this frame under the same type.
    template <class T>
    void OncePerFrame(Callback<> action) {
        Request(typeid(T), std::move(action));
    }

private:
    struct Pending {
        Latest Call;
        int Frame = 0;
    };
    void Request(const std::type_info& type, Callback<> action);

    std::map<std::type_index, Pending> _pending;
};

}  // namespace Velmora
