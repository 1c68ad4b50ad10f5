#pragma once
#include "engine/scene/Owner.h"
#include "framework/core/log/Logger.h"
#include "framework/core/threading/LockedObject.h"

#include <map>

namespace Tessane {

// Makes reports of the log's warnings, errors and exceptions. A service; any thread may call it.
class IErrorLogger : public Owner {
public:
    virtual bool IsErrorNeglected(std::string_view text) const = 0;
    virtual void SaveIssue(const LogData& line) = 0;

    // Both go into every later report. They are left here because only the main thread may read the player's data.
    void SetUserId(std::string id) {
        _user.Invoke([&](User& user) { user.Id = std::move(id); });
    }
    void SetUserData(const std::string& key, std::optional<std::string> value) {
        if (!key.empty() && value) _user.Invoke([&](User& user) { user.Data[key] = std::move(*value); });
    }

    void OnLogAdded(const LogData& line) {
        if (line.Priority >= Priority::Warning) SaveIssue(line);
    }

protected:
    struct User {
        std::string Id;
        std::map<std::string, std::string> Data;
    };
    User CurrentUser() const {
        return _user.Get([](const User& user) { return user; });
    }

private:
    LockedObject<User> _user;
};

}  // namespace Tessane
