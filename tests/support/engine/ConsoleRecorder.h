#pragma once
#include "engine/base/Console.h"

#include <utility>

namespace Engine {

// Keeps the warnings, errors and exceptions that any thread prints while it lives.
class ConsoleRecorder {
public:
    ConsoleRecorder() { Console::LineEvent().Subscribe(_lines, &Lines::Add); }

    // For a fixture that hears of the problems in another way, and adds them itself.
    void IgnoreWhile(bool (*condition)()) { _lines->IsIgnoring = condition; }
    void Add(std::string problem) {
        const std::lock_guard lock(_lines->Mutex);
        _lines->Problems.push_back(std::move(problem));
    }

    std::vector<std::string> TakeProblems() {
        const std::lock_guard lock(_lines->Mutex);
        return std::exchange(_lines->Problems, {});
    }

private:
    struct Lines {
        void Add(const ConsoleLine& line) {
            const std::lock_guard lock(Mutex);
            if (line.Kind != ConsoleKind::Info && !IsIgnoring()) Problems.push_back(line.Text);
        }
        bool (*IsIgnoring)() = [] { return false; };
        std::mutex Mutex;
        std::vector<std::string> Problems;
    };
    std::shared_ptr<Lines> _lines = std::make_shared<Lines>();
};

}  // namespace Engine
