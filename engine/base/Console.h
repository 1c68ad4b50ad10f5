// The engine's console: the terminal that the program was started from. Any thread may print.
#pragma once
#include "engine/base/SharedEvent.h"

#include <exception>
#include <string>
#include <string_view>

namespace Engine {

enum class ConsoleKind { Info, Warning, Error, Exception };

struct ConsoleLine {
    std::string Text;
    std::string Stack;  // of the printing thread; empty for a plain line
    ConsoleKind Kind = ConsoleKind::Info;
    std::string Message;  // the text without the place that follows it
};

// `place` is the path of the object that the line is about, if there is one.
namespace Console {

void Info(std::string_view text, std::string_view place = {});
void Warning(std::string_view text, std::string_view place = {});
void Error(std::string_view text, std::string_view place = {});
void Exception(const std::exception_ptr& error, std::string_view place = {});

SharedEvent<const ConsoleLine&>& LineEvent();  // every line once, on the thread that printed it
void SetQuiet(bool isQuiet);                   // for tests: nothing reaches the terminal, the event is still raised

}  // namespace Console

std::string DescribeException(const std::exception_ptr& error);  // "std::runtime_error: no such guild"
std::string CurrentStackTrace();                                 // one line for each call

}  // namespace Engine
