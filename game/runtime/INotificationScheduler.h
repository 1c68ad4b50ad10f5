#pragma once
#include "engine/base/Namespaces.h"

#include <string>

namespace Velmora {

// What the game needs to know of the device's notifications. The service may be missing.
class INotificationScheduler {
public:
    virtual ~INotificationScheduler() = default;

    // Of the notification that started the application; empty if none did.
    virtual std::string AppStartNotificationId() const = 0;
};

}  // namespace Velmora
