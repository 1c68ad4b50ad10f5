#pragma once
#include "engine/scene/Component.h"

namespace Velmora {

class AnalyticsInitializer;

// Asks for the player's consent to tracking, and then starts the platform's services, whatever the answer is.
class AppTracking : public Component {
public:
    void ExecuteAfterUserResponse(Callback<> action);  // calls it at once if both have been done in this run

private:
    Ref<AnalyticsInitializer> _analyticsInitializer = Field("_analyticsInitializer");
};

}  // namespace Velmora
