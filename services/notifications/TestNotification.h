#pragma once
#include "services/notifications/LocalNotification.h"

namespace Velmora {

// For developers; other builds do not have it. Set the delay, then have the scheduler Reschedule its type.
class TestNotification final : public LocalNotification {
public:
    static constexpr const char* TYPE = "local_test_notif";
    static inline int DelaySeconds = 0;

    using LocalNotification::LocalNotification;

    std::string Type() const override { return TYPE; }
    bool InitiallyEnabled() const override { return true; }
    bool BadgeNumberIncrease() const override { return true; }
    void Refresh() override { DelaySeconds > 0 ? Schedule(DelaySeconds) : Cancel(); }
};

}  // namespace Velmora
