#pragma once
#include "engine/base/Console.h"
#include "framework/core/log/ILogger.h"

#include <mutex>
#include <utility>

namespace Tessane {

// Keeps what any thread logs, a text for each call: "Info: text", "Warning: text | detail | detail", "Error: text",
// "Exception: std::runtime_error: text".
class RecordingLogger final : public ILogger {
public:
    void Info(std::string_view text, const Owner* = nullptr) const override { Add("Info: ", text, {}); }
    void Warning(std::string_view text, const AdditionalInfo& info = {}, const Owner* = nullptr) const override {
        Add("Warning: ", text, info);
    }
    void Error(std::string_view text, const AdditionalInfo& info = {}, const Owner* = nullptr) const override {
        Add("Error: ", text, info);
    }
    void Exception(const std::exception_ptr& error, const AdditionalInfo& info = {},
                   const Owner* = nullptr) const override {
        Add("Exception: ", DescribeException(error), info);
    }

    std::vector<std::string> Lines() const {
        const std::lock_guard lock(_mutex);
        return _lines;
    }
    std::vector<std::string> TakeLines() {
        const std::lock_guard lock(_mutex);
        return std::exchange(_lines, {});
    }

private:
    void Add(std::string line, std::string_view text, const AdditionalInfo& info) const {
        line += text;
        for (const std::string& detail : info) line += " | " + detail;
        const std::lock_guard lock(_mutex);
        _lines.push_back(std::move(line));
    }

    mutable std::mutex _mutex;
    mutable std::vector<std::string> _lines;
};

}  // namespace Tessane
