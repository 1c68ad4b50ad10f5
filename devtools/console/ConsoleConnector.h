#pragma once
#include "devtools/console/Shell.h"
#include "engine/scene/Component.h"

namespace Velmora {

class ConsoleBehaviour;

// Makes and keeps the shell, which prints into the window. The window may stay closed, so this stands above it.
class ConsoleConnector : public Component {
public:
    Event<Ref<Shell>> ConsoleCreatedEvent = Field("_onCreated");

private:
    void OnWake() override;

    Ref<ConsoleBehaviour> _consoleBehaviour = Field("_consoleBehaviour");
    std::optional<Shell> _shell;
};

}  // namespace Velmora
