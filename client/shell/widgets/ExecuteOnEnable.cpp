/*
 * Runs the given action on enabling, either at once or through the shared coroutine runner.
 */
#include "client/shell/widgets/ExecuteOnEnable.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/core/routines/RoutineRunner.h"

namespace Velmora {

static const Registered<ExecuteOnEnable> registered;

void ExecuteOnEnable::OnEnable() {
    // A delayed call reads the action when it fires, so one set up in the meantime runs instead.
    if (_framesDelay <= 0)
        _action();
    else if (_action.IsSet())
        GameServices::CoroutineRunner()->ScheduleWithFrames(_framesDelay, Late([this] { _action(); }));
}

}  // namespace Velmora
