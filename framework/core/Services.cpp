/*
 * Keeps one atomic pointer to the service locator and answers requests for services from it. The
 * logger behind Log() holds no state of its own: each of its methods asks Core() again and passes
 * the line to that locator's Logger.
 */
#include "framework/core/Services.h"

#include "engine/base/Console.h"
#include "framework/core/ServiceLocator.h"

namespace Tessane {

namespace {

std::atomic<ServiceLocator*> instance = nullptr;

class CurrentLogger final : public ILogger {
public:
    void Info(std::string_view text, const Owner* context) const override {
        if (const auto core = Services::Core()) core->Logger.Info(text, context);
    }
    void Warning(std::string_view text, const AdditionalInfo& info, const Owner* context) const override {
        if (const auto core = Services::Core()) core->Logger.Warning(text, info, context);
    }
    void Error(std::string_view text, const AdditionalInfo& info, const Owner* context) const override {
        if (const auto core = Services::Core()) core->Logger.Error(text, info, context);
    }
    void Exception(const std::exception_ptr& error, const AdditionalInfo& info, const Owner* context) const override {
        if (const auto core = Services::Core()) core->Logger.Exception(error, info, context);
    }
};

// Built at compile time, so static objects elsewhere may log from their constructors, whatever the
// order in which they are initialised.
constinit const CurrentLogger currentLogger;

}  // namespace

ServiceHandle<ServiceLocator> Services::Core() {
    // Loaded once into a local, so the test and the handle speak of the same pointer even if
    // another thread calls SetServiceLocator in between.
    ServiceLocator* locator = instance;
    if (!locator) Console::Error("MISSING SERVICE LOCATOR");
    return ServiceHandle(locator);
}

bool Services::Initialized() { return instance != nullptr; }
void Services::SetServiceLocator(ServiceLocator* locator) { instance = locator; }

const ILogger& Services::Log() { return currentLogger; }
LoggerWrapper Services::Log(std::string_view tag) { return currentLogger.GetWrapper(tag); }

}  // namespace Tessane
