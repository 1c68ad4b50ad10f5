/*
 * Adds a bracketed name to texts and forwards them to another logger.
 */
#include "framework/core/log/ILogger.h"

namespace Tessane {

LoggerWrapper ILogger::GetWrapper(std::string_view name) const { return {this, name}; }

LoggerWrapper::LoggerWrapper(const ILogger* inner, std::string_view name) : _inner(inner) {
    // Takes over the other wrapper's target and prefix in place of pointing to it, so the chain
    // stays one step deep and that wrapper may end first. The name "Files" on a wrapper named
    // "Net" gives "[Net] [Files] ". The copy must precede the append, or it would overwrite the
    // new name.
    if (const auto* wrapper = dynamic_cast<const LoggerWrapper*>(inner)) *this = *wrapper;
    _prefix.append("[").append(name).append("] ");
}

void LoggerWrapper::Info(std::string_view text, const Owner* context) const {
    if (_inner) _inner->Info(_prefix + std::string(text), context);
}

void LoggerWrapper::Warning(std::string_view text, const AdditionalInfo& info, const Owner* context) const {
    if (_inner) _inner->Warning(_prefix + std::string(text), info, context);
}

void LoggerWrapper::Error(std::string_view text, const AdditionalInfo& info, const Owner* context) const {
    if (_inner) _inner->Error(_prefix + std::string(text), info, context);
}

void LoggerWrapper::Exception(const std::exception_ptr& error, const AdditionalInfo& info, const Owner* context) const {
    if (_inner) _inner->Exception(error, info, context);
}

}  // namespace Tessane
