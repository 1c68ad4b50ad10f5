#pragma once
#include "engine/scene/Owner.h"

#include <memory>
#include <string>
#include <vector>

namespace Tessane {

class Logger;

// While it lives, whatever any thread prints to the engine's console is written to the log too.
class EngineLogsConnector : public Owner {
public:
    explicit EngineLogsConnector(const Logger& logger);  // which must outlive it
    ~EngineLogsConnector() override;                     // waits for lines that other threads are passing on

    // An exception with one of these texts, in any letter case, has its stack in an Info line of its own.
    void SetErrorsToHideCallStack(std::vector<std::string> errors);

private:
    struct Listener;
    std::shared_ptr<Listener> _listener;
};

}  // namespace Tessane
