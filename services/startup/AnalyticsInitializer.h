#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Services.h"

namespace Velmora {

class NotificationsInitializer;
class StoreInitializer;

// Starts the platform's services once in a run, one step a frame. After a login it has the attribution id sent.
class AnalyticsInitializer : public Component {
public:
    // The first caller is answered after the last step, every later one at once.
    void Initialize(Callback<> onFinishedOnce);

private:
    Routine StartServices(Callback<> onFinished);
    void CreateMobileBackend();

    Ref<StoreInitializer> _storeInitializer = Field("_storeInitializer", Optional);
    Ref<NotificationsInitializer> _notificationsInitializer = Field("_notificationsInitializer", Optional);
    const LoggerWrapper _logger = Services::Log("INIT");
    bool _initialized = false;
};

}  // namespace Velmora
