/*
 * Answers for the attribution service locally: calls are written to the log, and the id comes from
 * the LocalPlatform settings once StartTracking has been called.
 */
#include "services/platform/AttributionSdk.h"

#include "framework/core/Services.h"
#include "framework/core/utils/JsonText.h"
#include "services/platform/LocalPlatform.h"

#include <fmt/format.h>

namespace Tessane {

static void Tell(std::string_view text) { Services::Log("ATTRIBUTION_SDK").Info(text); }

void AttributionSdk::Initialize(const std::string& key, const std::string& appId) {
    // The log tells only whether there is a key, never the key itself.
    Tell(fmt::format("initialized for {}, {} a key", appId, key.empty() ? "without" : "with"));
}

void AttributionSdk::StartTracking() {
    _isTracking = true;
    Tell("tracking");
}

void AttributionSdk::SendEvent(const std::string& name, const Values& values) {
    Tell(fmt::format("event {} {}", name, Json::ToText(values)));
}

std::string AttributionSdk::AttributionId() const { return _isTracking ? LocalPlatform::Load()->AttributionId : ""; }

}  // namespace Tessane
