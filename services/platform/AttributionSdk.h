#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Owner.h"

#include <map>
#include <optional>
#include <string>

namespace Tessane {

// The service that finds out which advertisement has brought the player, and hears what they buy.
class AttributionSdk final : public Owner {
public:
    using Values = std::map<std::string, std::string>;
    struct DeepLinkNotice {
        std::string Text, Status;  // a notice of another kind has no status
        std::optional<Values> Link;
    };

    void Initialize(const std::string& key, const std::string& appId);
    void StartTracking();
    void SendEvent(const std::string& name, const Values& values);
    std::string AttributionId() const;  // empty until it tracks and has found one

    // In a later frame, on the main thread.
    Event<const std::string&> ConversionDataSuccess, ConversionDataFail, AppOpenAttribution, AppOpenAttributionFailure;
    Event<const DeepLinkNotice&> DeepLinkReceived;

private:
    bool _isTracking = false;
};

}  // namespace Tessane
