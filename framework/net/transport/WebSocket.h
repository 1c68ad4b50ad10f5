#pragma once
#include <chrono>
#include <string>
#include <string_view>

namespace Tessane {

enum class FrameKind { Binary, Text };

// One connection of the NetworkThread. It goes on until it is closed or lost, whether anybody holds it or not. Its
// functions are for any thread, and never wait.
class WebSocket {
public:
    // Called on the network thread. OnClosed or OnError is the last call, unless Close came first.
    class Listener {
    public:
        virtual ~Listener() = default;
        virtual void OnStatus(int httpStatus) = 0;                   // of the answer to the upgrade request
        virtual void OnOpen(std::chrono::milliseconds latency) = 0;  // how long that answer took
        // Document::SpareBytes behind the frame may be read, so that it is parsed where it lies.
        virtual void OnFrame(std::string_view frame, FrameKind kind) = 0;
        virtual void OnClosed(int code, std::string message) = 0;  // by a close frame
        virtual void OnFault(std::string_view text) = 0;           // a bad address or certificate; OnError follows
        virtual void OnError(std::string reason) = 0;
    };

    virtual ~WebSocket() = default;
    virtual void Send(std::string frame, FrameKind kind) = 0;  // only after OnOpen
    virtual void Close() = 0;                                  // behind what was sent
};

}  // namespace Tessane
