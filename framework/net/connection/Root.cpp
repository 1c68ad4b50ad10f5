/*
 * Stamps server values with the local time of their arrival, so that they can be read later as
 * moments in time. Set and Read both renew the stamp.
 */
#include "framework/net/connection/Root.h"

#include "framework/core/ServiceLocator.h"

namespace Tessane::Model {

namespace {

// The server may send any number, and a signed sum must not overflow.
std::int64_t Later(std::int64_t time, std::int64_t seconds) {
    std::int64_t sum = 0;
    // On overflow the first argument comes back unchanged.
    return __builtin_add_overflow(time, seconds, &sum) ? time : sum;
}

}  // namespace

// A value of 600 that arrived at local time 1000 gives 1600.
std::int64_t MaintenanceOn::EndTimestamp() const { return Later(Value, _updateTimestamp); }

void MaintenanceOn::Set(std::int64_t seconds) {
    Primitive::Set(seconds);
    NoteArrival();
}

void MaintenanceOn::Read(const JsonView& json, int updateNumber) {
    Primitive::Read(json, updateNumber);
    NoteArrival();
}

void MaintenanceOn::NoteArrival() {
    _updateTimestamp = ServerTimestamp::GetLocalTimestamp();
    IsServerDown = false;
}

std::int64_t ServerTimestamp::GetCurrentTimestamp() const {
    const std::int64_t now = GetLocalTimestamp();
    // Only the time elapsed locally is added, so a wrong local clock cancels out: 5000 received at
    // 100 and asked for at 130 gives 5030.
    return _updateTimestamp ? Later(Value, now - *_updateTimestamp) : now;
}

std::int64_t ServerTimestamp::GetLocalTimestamp() {
    // A root can be read without the framework.
    if (!Services::Initialized()) return UnixTimeProvider().GetUnixTimeSeconds();
    return Services::Core()->UnixTimeProvider.GetUnixTimeSeconds();
}

void ServerTimestamp::Set(std::int64_t seconds) {
    Primitive::Set(seconds);
    _updateTimestamp = GetLocalTimestamp();
}

void ServerTimestamp::Read(const JsonView& json, int updateNumber) {
    // Leaving before the stamp is touched keeps the previous value and its arrival together, so
    // the clock runs on.
    if (json.As<std::int64_t>() <= 0) return;  // null reads as 0 too
    Primitive::Read(json, updateNumber);
    _updateTimestamp = GetLocalTimestamp();
}

void Root::List(Members& members) {
    members("error", Error)("ysmg", ServerInfo)("req_id", ReqId)("maintenance_on", MaintenanceOn);
    members("version_required", VersionRequired)("ts", ServerTimestamp);
}

}  // namespace Tessane::Model
