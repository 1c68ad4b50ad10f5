// How everybody reaches the framework. To use what Core() answers, include ServiceLocator.h.
#pragma once
#include "engine/scene/Owner.h"
#include "framework/core/log/ILogger.h"

#include <optional>

namespace Tessane {

class ServiceLocator;

// A service, or none. Test it where the service may be absent: `->` on a missing one throws, which ends the running
// callback with a logged exception.
template <class T>
class ServiceHandle {
public:
    ServiceHandle() = default;
    explicit ServiceHandle(T* service) : _service(service) {}
    ServiceHandle(T* service, Ref<Owner> life) : _service(service), _life(std::move(life)) {}  // missing once that is

    T* Get() const { return !_life || *_life ? _service : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const { return *this ? _service : throw std::logic_error("missing service"); }
    T& operator*() const { return *operator->(); }

private:
    T* _service = nullptr;
    std::optional<Ref<Owner>> _life;
};

// Any thread may ask.
namespace Services {

ServiceHandle<ServiceLocator> Core();  // without one it prints an error; don't keep the answer
bool Initialized();
void SetServiceLocator(ServiceLocator* locator);

// Both look for the locator anew at each line. So they can be kept, and made before the start-up, as members of the
// scene's components are. Without a locator a line is dropped, with the error of Core().
const ILogger& Log();
LoggerWrapper Log(std::string_view tag);  // const LoggerWrapper _logger = Services::Log("NET_CLIENT");

}  // namespace Services
}  // namespace Tessane
