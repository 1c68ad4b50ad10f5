/*
 * Builds the shell on waking, gives it a printer that adds to the window, and hands the shell to
 * the window. The event comes last, so its listeners get a shell whose window already knows it.
 */
#include "devtools/console/ConsoleConnector.h"

#include "devtools/console/ConsoleBehaviour.h"
#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"

namespace Velmora {

static const Registered<ConsoleConnector> registered;

void ConsoleConnector::OnWake() {
    _shell.emplace(Services::Log(), Late([this](Priority priority, std::string_view text) {
                       _consoleBehaviour->AddText(priority, std::string(text));
                   }),
                   Services::Initialized() ? &Services::Core()->FileStorage : nullptr);
    _consoleBehaviour->Setup(&*_shell);
    ConsoleCreatedEvent(&*_shell);
}

}  // namespace Velmora
