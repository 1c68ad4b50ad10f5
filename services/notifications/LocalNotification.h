#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Owner.h"

#include <cstdint>
#include <string>

namespace Velmora {

class NotificationManager;

// One kind of notification. Its texts are those of "T_NOTIFICATION_TITLE_" and "T_NOTIFICATION_MESSAGE_" with its type
// in capitals.
class LocalNotification : public Owner {
public:
    explicit LocalNotification(NotificationManager& scheduler) : _scheduler(scheduler) {}  // which owns it

    virtual std::string Type() const = 0;
    virtual bool InitiallyEnabled() const = 0;
    virtual bool BadgeNumberIncrease() const = 0;
    virtual void Refresh() = 0;  // works out anew when it is due, if at all

    std::string TitleTag() const;
    std::string MessageTag() const;

protected:
    void Schedule(std::int64_t delaySeconds);  // in place of the former one
    void Cancel();

private:
    NotificationManager& _scheduler;
};

}  // namespace Velmora
