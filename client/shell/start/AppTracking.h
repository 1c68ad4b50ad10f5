#pragma once
#include "engine/scene/Component.h"

namespace Velmora {

class AnalyticsInitializer;

// Asks for the player's consent to tracking, and then starts the platform's services, whatever he has answered.
class AppTracking : public Component {
public:
    void ExecuteAfterUserResponse(Callback<> action);  // inside the call, once both have been done in this run

private:
    Ref<AnalyticsInitializer> _analyticsInitializer = Field("_analyticsInitializer");
};

}  // namespace Velmora
