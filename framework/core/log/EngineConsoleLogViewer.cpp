/*
 * Hands a line of the log to the dispatcher, and the main thread then prints it with the console
 * call that fits its priority. The task owns the exception and the texts, because the caller may
 * have moved on before it runs.
 */
#include "framework/core/log/EngineConsoleLogViewer.h"

#include "engine/base/Console.h"
#include "framework/core/threading/Dispatcher.h"

namespace Tessane {

void EngineConsoleLogViewer::Print(bool isVerboseMode, Priority priority, std::exception_ptr exception,
                                   std::string message, std::string place) const {
    // Read once, so that the test and the call use the same pointer even if Initialize changes it
    // in between.
    Dispatcher* dispatcher = _dispatcher;
    if (!dispatcher || (!isVerboseMode && priority <= Priority::Info)) return;
    dispatcher->TryExecuteOnMainThreadAsync(
        [priority, exception = std::move(exception), message = std::move(message), place = std::move(place)] {
            switch (priority) {
                case Priority::Warning: return Console::Warning(message, place);
                case Priority::Error: return Console::Error(message, place);
                case Priority::Exception: return Console::Exception(exception, place);
                default: return Console::Info(message, place);
            }
        });
}

std::string EngineConsoleLogViewer::GetContextString(const Owner* context) {
    return context && !context->IsDestroyed() ? context->Describe() : "";
}

}  // namespace Tessane
