#pragma once
#include "engine/base/Namespaces.h"

#include <cstdint>
#include <exception>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {
class Owner;
}

namespace Tessane {

enum class Priority : std::int16_t { Debug, Trace, Info, Warning, Error, Exception };
constexpr std::string_view NamesOf(Priority) { return "Debug Trace Info Warning Error Exception"; }

using AdditionalInfo = std::vector<std::string>;  // details, each written as a line of its own before the message

class LoggerWrapper;

// Where lines of the log go. Any thread may log; a `context`, whose place in the scene is written before the message,
// is for the main thread only.
class ILogger {
public:
    virtual ~ILogger() = default;

    virtual void Info(std::string_view text, const Owner* context = nullptr) const = 0;
    virtual void Warning(std::string_view text, const AdditionalInfo& info = {},
                         const Owner* context = nullptr) const = 0;
    virtual void Error(std::string_view text, const AdditionalInfo& info = {},
                       const Owner* context = nullptr) const = 0;
    virtual void Exception(const std::exception_ptr& error, const AdditionalInfo& info = {},
                           const Owner* context = nullptr) const = 0;

    LoggerWrapper GetWrapper(std::string_view name) const;
};

// Puts "[name] " before each text; exceptions carry no tag. A small value: keep it as a member. Without an inner logger
// it does nothing.
class LoggerWrapper final : public ILogger {
public:
    LoggerWrapper() = default;
    LoggerWrapper(const ILogger* inner, std::string_view name);  // `inner` must outlive it, unless it is a wrapper

    bool IsOn() const { return _inner != nullptr; }  // for lines that take long to make

    void Info(std::string_view text, const Owner* context = nullptr) const override;
    void Warning(std::string_view text, const AdditionalInfo& info = {}, const Owner* context = nullptr) const override;
    void Error(std::string_view text, const AdditionalInfo& info = {}, const Owner* context = nullptr) const override;
    void Exception(const std::exception_ptr& error, const AdditionalInfo& info = {},
                   const Owner* context = nullptr) const override;

private:
    const ILogger* _inner = nullptr;
    std::string _prefix;
};

}  // namespace Tessane
