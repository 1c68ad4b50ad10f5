#include "engine/base/Console.h"

#include "engine/base/Names.h"

#include <atomic>
#include <boost/stacktrace.hpp>
#include <cstdio>
#include <fmt/format.h>
#include <unordered_map>

namespace Engine {

namespace {

std::atomic<bool> quiet = false;

void Print(ConsoleKind kind, std::string_view text, std::string_view place) {
    if (text.ends_with('\n')) text.remove_suffix(1);
    const ConsoleLine line{place.empty() ? std::string(text) : fmt::format("{} [{}]", text, place),
                           kind == ConsoleKind::Info ? "" : CurrentStackTrace(), kind, std::string(text)};
    if (!quiet) std::fputs((line.Text + '\n').c_str(), stderr);
    Console::LineEvent()(line);
}

// Looking a name up goes through all symbols of the program, so each is looked up once.
std::string NameAt(const boost::stacktrace::frame& frame) {
    static std::mutex mutex;
    static std::unordered_map<const void*, std::string> names;
    const std::lock_guard lock(mutex);
    const auto [known, isNew] = names.try_emplace(frame.address());
    if (isNew) known->second = frame.name();
    return known->second;
}

}  // namespace

void Console::Info(std::string_view text, std::string_view place) { Print(ConsoleKind::Info, text, place); }
void Console::Warning(std::string_view text, std::string_view place) { Print(ConsoleKind::Warning, text, place); }
void Console::Error(std::string_view text, std::string_view place) { Print(ConsoleKind::Error, text, place); }

void Console::Exception(const std::exception_ptr& error, std::string_view place) {
    Print(ConsoleKind::Exception, DescribeException(error), place);
}

SharedEvent<const ConsoleLine&>& Console::LineEvent() {
    static SharedEvent<const ConsoleLine&> event;
    return event;
}

void Console::SetQuiet(bool isQuiet) { quiet = isQuiet; }

std::string DescribeException(const std::exception_ptr& error) {
    try {
        if (error) std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        const auto* nested = dynamic_cast<const std::nested_exception*>(&exception);
        return FullNameOf(typeid(exception)) + ": " + exception.what() +
               (nested && nested->nested_ptr() ? "\n  caused by " + DescribeException(nested->nested_ptr()) : "");
    } catch (...) {
    }
    return "unknown exception";
}

std::string CurrentStackTrace() {
    constexpr std::size_t MostCalls = 48, LongestName = 160;
    std::string text;
    for (const auto& frame : boost::stacktrace::stacktrace(0, MostCalls)) {
        // Lambdas and a file's own functions have no name here, and the library's wrappers say nothing.
        const std::string name = NameAt(frame);

        if (!name.empty() && name.substr(0, name.find_first_of("<(")).find("std::") == name.npos)
            text += fmt::format("  at {:.{}}\n", name, LongestName);
    }
    return text;
}

}  // namespace Engine
