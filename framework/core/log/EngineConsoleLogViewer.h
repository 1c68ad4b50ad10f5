#pragma once
#include "framework/core/log/ILogger.h"

#include <atomic>

namespace Tessane {

class Dispatcher;

// Shows lines of the log on the engine's console. Any thread may ask; the main thread prints.
class EngineConsoleLogViewer {
public:
    // Nothing is shown without a dispatcher. Give null before the dispatcher ends, once no other thread logs.
    void Initialize(Dispatcher* dispatcher) { _dispatcher = dispatcher; }

    // With the priority Exception, `exception` is shown in place of the message.
    void Print(bool isVerboseMode, Priority priority, std::exception_ptr exception, std::string message,
               std::string place) const;
    static std::string GetContextString(const Owner* context);  // its place in the scene, if it has one

private:
    std::atomic<Dispatcher*> _dispatcher = nullptr;
};

}  // namespace Tessane
