/*
 * Logs the start and stop of groups and recordings, and numbers them. Both kinds draw their
 * handles from one counter, so a number in the log belongs to a single group or recording of this
 * object. The stop calls log whatever handle they get, without checking that it was started.
 */
#include "services/platform/LoadingTelemetry.h"

#include "engine/base/Names.h"
#include "framework/core/Services.h"

#include <fmt/format.h>

namespace Tessane {

namespace {

void Tell(std::string_view text) { Services::Log("LOADING_TELEMETRY").Info(text); }

LoadingTelemetry::Handle Begin(std::string_view kind, LoadingTelemetry::Handle handle,
                               const LoadingTelemetry::Metadata& metadata, std::string_view annotation) {
    Tell(fmt::format("start {} {}: {}, {}, {}", kind, handle, NameOf(metadata.State), NameOf(metadata.Network),
                     annotation));
    return handle;
}

}  // namespace

LoadingTelemetry::ResultCode LoadingTelemetry::Start() { return ResultCode::Ok; }

LoadingTelemetry::Handle LoadingTelemetry::StartGroup(const Metadata& metadata, const std::string& annotation) {
    // Incremented before use: the first handle is 1, and 0 is not given out. A group followed by a
    // recording gets 1 and 2.
    return Begin("group", ++_lastHandle, metadata, annotation);
}

void LoadingTelemetry::StopGroup(Handle group) { Tell(fmt::format("stop group {}", group)); }

LoadingTelemetry::Handle LoadingTelemetry::StartRecording(const Metadata& metadata, const std::string& annotation) {
    return Begin("recording", ++_lastHandle, metadata, annotation);
}

void LoadingTelemetry::StopRecording(Handle recording) { Tell(fmt::format("stop recording {}", recording)); }

}  // namespace Tessane
