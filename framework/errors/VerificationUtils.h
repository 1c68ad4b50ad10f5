#pragma once
#include "framework/core/log/ILogger.h"

#include <mutex>
#include <optional>
#include <set>

namespace Tessane {

struct ErrorLoggerSettings;

struct VerifiedError {
    std::string Message;  // without the log line's times and tag
    std::string Crc;
};

// Decides which messages deserve a report, and which of them are the same error. For any thread. It logs Info lines
// only, and never under its lock.
class VerificationUtils {
public:
    VerificationUtils(const ILogger& logger, const ErrorLoggerSettings& settings);
    ~VerificationUtils();

    std::optional<VerifiedError> Verify(std::string_view message);  // none: it is dropped
    bool IsErrorNeglected(std::string_view message) const;
    bool MarkStored(const std::string& crc) { return IsNewIn(_storedCrcs, crc); }  // false from the second time on

private:
    struct CleanUp;

    std::string Clean(std::string_view message) const;
    std::string CrcOf(const std::string& cleaned) const;
    bool IsNewIn(std::set<std::string>& crcs, const std::string& crc);

    const ILogger& _logger;
    const std::vector<std::string> _ignoredErrors, _messagesWithAssetBundles;
    const bool _keepsRepeats;
    std::vector<CleanUp> _cleanUps;

    std::mutex _mutex;
    std::set<std::string> _verifiedCrcs, _storedCrcs;
};

}  // namespace Tessane
