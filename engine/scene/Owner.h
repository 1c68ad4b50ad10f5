// Whatever a component or a service sets going belongs to it and ends with it, without any bookkeeping:
//   Run, Listen   go on until the owner is destroyed. If its OnEnable started them: until it is disabled.
//   Late          wraps the answer to a question. It comes as long as the owner lives.
// What must end with disabling, wherever it is begun, takes a component's RunUntilDisabled or LateUntilDisabled.
#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Event.h"

#include <stdexcept>
#include <string>
#include <typeindex>

namespace Engine {

class Owner : public Trackable {
public:
    virtual ~Owner();
    virtual std::string Describe() const { return {}; }  // for the log: where it is in the scene

    template <class T>
    static T* Blank() {
        throw std::logic_error("missing service");
    }

protected:  // nobody sets things going in the name of another object
    // The first step runs inside the call.
    void Run(Routine routine);
    void Run(Latest& latest, Routine routine);  // ends what `latest` holds

    // The one exception, for the routine runner: the routine ends when `owner` is disabled or its object switched off.
    static Latest RunWhileActive(Owner& owner, Routine routine);

    template <class F>  // a lambda or a member
    auto Late(F function) {
        return LateCall{Begin(0), Bind(this, std::move(function))};
    }
    template <class F>  // only the latest question is answered, and as often as the answer comes
    auto Late(Latest& latest, F function) {
        auto late = Late(std::move(function));
        latest.Replace(late.By);
        return late;
    }

    // A member function that is already listening is not added again, and the answer is false. A lambda is always new.
    template <class... Args, class F>  // to an event of one object
    bool Listen(Event<Args...>& event, F function) {
        const MethodId method = IdOf(function);
        return event.Subscribe(*this, method, LateCall{Begin(_stintOfOnEnable), Bind(this, std::move(function))});
    }
    template <class Data, class F>  // to one kind of event about the game as a whole
    bool Listen(F function) {
        const MethodId method = IdOf(function);
        return ListenToType(typeid(Data), method, [f = Bind(this, std::move(function))](const void* data) mutable {
            CallWithWhatItTakes(f, *static_cast<const Data*>(data));
        });
    }

    template <class... Args, class Method>
    void StopListening(Event<Args...>& event, Method method) {
        event.Unsubscribe(*this, IdOf(method));
    }
    template <class Data, class Method>
    void StopListening(Method method) {
        StopListeningToType(typeid(Data), IdOf(method));
    }

private:
    friend class Activity;
    friend class Component;
    friend class SceneObject;
    std::shared_ptr<Activity> Begin(std::uint32_t stint);
    enum class FirstStep { AtOnce, HeldBack };
    void Start(Latest& latest, Routine routine, std::uint32_t stint, FirstStep firstStep = FirstStep::AtOnce);
    void ReleaseHeldRoutines();
    void Watch(Activity& routine);
    void EndStint();
    void EndLifeAndRoutines();
    void DropEndedRoutines();
    bool ListenToType(std::type_index type, MethodId method, std::function<void(const void*)> call);
    void StopListeningToType(std::type_index type, MethodId method);

    std::uint32_t _stint = 1;            // one more with each disabling
    std::uint32_t _stintOfOnEnable = 0;  // not 0 while OnEnable is running
    // Its own, and those of others that have awaited one of its members.
    std::vector<std::weak_ptr<Activity>> _routines;
};

}  // namespace Engine
