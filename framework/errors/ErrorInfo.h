#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace Tessane {

inline constexpr std::string_view ErrorReportsFolder = "tessane/error_logs";  // what lies here goes to the server
inline constexpr std::string_view AnrReportsFolder = "tessane/anr";           // of a freeze that has not ended

// One report, as it stands in its file.
struct ErrorInfo {
    static void List(auto member) {
        member("Platform", &ErrorInfo::Platform);
        member("Timestamp", &ErrorInfo::Timestamp);
        member("Message", &ErrorInfo::Message);
        member("Priority", &ErrorInfo::Priority);
        member("Crc", &ErrorInfo::Crc);
        member("Logs", &ErrorInfo::Logs);
        member("UserId", &ErrorInfo::UserId);
        member("UserToken", &ErrorInfo::UserToken);
        member("DeviceType", &ErrorInfo::DeviceType);
        member("DeviceId", &ErrorInfo::DeviceId);
        member("GameVersion", &ErrorInfo::GameVersion);
        member("Quality", &ErrorInfo::Quality);
        member("IsAnr", &ErrorInfo::IsAnr);
        member("FullLogsCompressed", &ErrorInfo::FullLogsCompressed);
        member("UserData", &ErrorInfo::UserData);
    }

    std::string Platform, Timestamp, Message;
    int Priority = 0;
    std::string Crc;                  // the same for errors that count as one
    std::optional<std::string> Logs;  // the tail
    std::string UserId;
    std::string UserToken;  // empty in the file: it is added when the report goes out
    std::string DeviceType, DeviceId, GameVersion;
    std::optional<std::string> Quality;
    bool IsAnr = false;
    std::optional<std::string> FullLogsCompressed;  // a zip as Base64
    std::map<std::string, std::string> UserData;
};

}  // namespace Tessane
