#pragma once
#include <atomic>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <thread>

struct ssl_st;
struct ssl_ctx_st;

namespace Tessane {

// A server on 127.0.0.1 that does, byte by byte, what a test tells it: for all that the local server would never do.
class ScriptedPeer {
public:
    struct Frame {
        int Opcode = 0;
        bool IsFinal = false, IsCompressed = false;
        std::string Payload;  // unmasked, but not inflated
    };
    static constexpr int Text = 1, Binary = 2, Close = 8, Ping = 9, Pong = 10;

    // Its functions end the script when the client has gone.
    struct Line {
        std::string Upgrade();  // agrees, also to compression; gives the request
        Frame ReadFrame();
        void ReadToEnd();  // answers nothing, not even a ping
        std::string Read(std::size_t size);
        void Write(std::string_view bytes);

        int Socket;
        ssl_st* Tls;
    };

    static std::string FrameOf(int opcode, std::string_view payload);

    // Plays the script for one connection after the other. With a name it speaks TLS, and shows a certificate of its
    // own making for that name.
    explicit ScriptedPeer(std::function<void(Line&)> script, const std::string& certifiedName = {});
    ~ScriptedPeer();

    std::string Url(const std::string& schemeAndHost = "ws://127.0.0.1") const;
    void SaveCertificate(const std::filesystem::path& file) const;

    std::atomic<int> Accepted = 0, Played = 0;

private:
    void Serve(const std::function<void(Line&)>& script);

    int _listener;
    int _port = 0;
    std::shared_ptr<ssl_ctx_st> _tls;
    std::thread _thread;
};

}  // namespace Tessane
