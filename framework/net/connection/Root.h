// What the connection itself reads in the server's documents. Each member is a class of its own, since the events hub
// announces a change under the member's type: Listen<Model::MaintenanceOn>(...).
#pragma once
#include "framework/net/mirror/Mirror.h"

#include <optional>

namespace Tessane::Model {

class Error : public Primitive<std::string> {};       // unless empty, the request has failed and the game cannot go on
class ServerInfo : public Primitive<std::string> {};  // unless empty, the request has failed; a text for the player
class ReqId : public Primitive<int> {};               // of the request that is answered; a push has none
class VersionRequired : public Primitive<std::string> {};

// Seconds until the end of a maintenance, counted from the value's arrival. 0: there is none.
class MaintenanceOn : public Primitive<std::int64_t> {
public:
    std::int64_t EndTimestamp() const;  // by the local clock

    void Set(std::int64_t seconds);
    void Read(const JsonView& json, int updateNumber);
    void Clear() { *this = {}; }

    bool IsServerDown = false;  // the client's own guess, since the server is not there to ask; any new value resets it

private:
    void NoteArrival();

    std::int64_t _updateTimestamp = 0;
};

// The server's clock, in Unix seconds.
class ServerTimestamp : public Primitive<std::int64_t> {
public:
    // The last value, carried forward by the local clock. Without one, the local time.
    std::int64_t GetCurrentTimestamp() const;
    static std::int64_t GetLocalTimestamp();

    void Set(std::int64_t seconds);
    void Read(const JsonView& json, int updateNumber);
    void Clear() { *this = {}; }

private:
    std::optional<std::int64_t> _updateTimestamp;
};

// The game's root derives from it, and calls this List from its own.
class Root : public Mirror {
public:
    Model::Error Error;
    Model::ServerInfo ServerInfo;
    Model::ReqId ReqId;
    Model::MaintenanceOn MaintenanceOn;
    Model::VersionRequired VersionRequired;
    Model::ServerTimestamp ServerTimestamp;

protected:
    void List(Members& members) override;
};

}  // namespace Tessane::Model
