#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Owner.h"

#include <chrono>
#include <string>
#include <vector>

namespace Tessane {

// The phone's notifications: it shows each at its time, also while the game is not running.
class PhoneNotifications final : public Owner {
public:
    struct Channel {
        std::string Id, Name;
        int Importance = 0;
        std::string Description;
        bool CanShowBadge = false;
    };
    struct Notification {
        std::string ChannelId, Title, Text, SmallIcon, LargeIcon;
        std::chrono::sys_seconds FireTime;
        int Number = 0;
        bool CancelsOnTap = false;
    };

    void RegisterChannel(const Channel& channel);
    void Schedule(Notification notification);
    void CancelAllScheduled();
    void CancelAllDisplayed();

    std::string OpenedBy() const;  // the title of the one whose tap opened the application, or nothing

private:
    void ShowWhatIsDue();

    std::vector<Notification> _scheduled;
    Latest _watch;
};

}  // namespace Tessane
