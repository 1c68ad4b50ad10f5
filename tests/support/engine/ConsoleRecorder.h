#pragma once
#include "engine/base/Console.h"

#include <utility>

namespace Engine {

// Keeps the warnings, errors and exceptions that any thread prints while it lives.
class ConsoleRecorder {
public:
    ConsoleRecorder() { Console::LineEvent().Subscribe(_lines, &Lines::Add); }

    std::vector<std::string> TakeProblems() {
        const std::lock_guard lock(_lines->Mutex);
        return std::exchange(_lines->Problems, {});
    }

private:
    struct Lines {
        void Add(const ConsoleLine& line) {
            const std::lock_guard lock(Mutex);
            if (line.Kind != ConsoleKind::Info) Problems.push_back(line.Text);
        }
        std::mutex Mutex;
        std::vector<std::string> Problems;
    };
    std::shared_ptr<Lines> _lines = std::make_shared<Lines>();
};

}  // namespace Engine
