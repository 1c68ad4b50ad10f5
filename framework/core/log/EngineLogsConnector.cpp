/*
 * Listens to the console's lines and passes them to Logger::PrintMessage, which logs them without
 * printing them again. The connector holds the listener by a shared pointer, so that its
 * destructor can let go and then wait for calls still under way. Lines may come from several
 * threads, so the list of errors with hidden stacks has a lock of its own.
 */
#include "framework/core/log/EngineLogsConnector.h"

#include "engine/base/Console.h"
#include "engine/base/Names.h"
#include "framework/core/log/Logger.h"
#include "framework/core/threading/LockedObject.h"

#include <thread>

namespace Tessane {

namespace {

Priority ConvertPriority(ConsoleKind kind) {
    switch (kind) {
        case ConsoleKind::Info: return Priority::Info;
        case ConsoleKind::Error: return Priority::Error;
        case ConsoleKind::Exception: return Priority::Exception;
        // Any kind not named above is logged as a warning.
        default: return Priority::Warning;
    }
}

}  // namespace

struct EngineLogsConnector::Listener {
    explicit Listener(const Logger& logger) : Printer(logger) {}

    void OnLine(const ConsoleLine& line) {
        if (line.Kind != ConsoleKind::Exception || line.Stack.empty())
            return Printer.PrintMessage(ConvertPriority(line.Kind), line.Text);
        // The list is compared with the whole Message, while the log gets Text.
        if (!HidesStackOf(line.Message))
            return Printer.PrintMessage(Priority::Exception, line.Text + '\n' + line.Stack);
        // The stack goes first, so in the log it stands before the exception it belongs to.
        Printer.PrintMessage(Priority::Info, "EXCEPTION INFO: hidden stacktrace\n" + line.Stack);
        Printer.PrintMessage(Priority::Exception, line.Text);
    }

    bool HidesStackOf(std::string_view text) const {
        return ErrorsToHideCallStack.Get([&](const std::vector<std::string>& errors) {
            return std::ranges::any_of(errors, [&](const auto& error) { return EqualsIgnoringCase(error, text); });
        });
    }

    const Logger& Printer;
    LockedObject<std::vector<std::string>> ErrorsToHideCallStack;
};

EngineLogsConnector::EngineLogsConnector(const Logger& logger) : _listener(std::make_shared<Listener>(logger)) {
    Console::LineEvent().Subscribe(_listener, &Listener::OnLine);
}

// Must not run inside OnLine on the same thread: that call would hold the listener, and the wait
// would never end.
EngineLogsConnector::~EngineLogsConnector() {
    // A printing thread holds the listener for the time of its call, and the logger may end right after this.
    const std::weak_ptr<Listener> listener = std::exchange(_listener, nullptr);
    while (!listener.expired()) std::this_thread::yield();
}

void EngineLogsConnector::SetErrorsToHideCallStack(std::vector<std::string> errors) {
    // Replaces the whole list under the lock that HidesStackOf also takes.
    _listener->ErrorsToHideCallStack.Invoke([&](std::vector<std::string>& hidden) { hidden = std::move(errors); });
}

}  // namespace Tessane
