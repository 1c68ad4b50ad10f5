#include "localserver/wire/Listener.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <fcntl.h>
#include <fmt/format.h>
#include <future>
#include <thread>

namespace Server {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using asio::ip::tcp;
using beast::error_code;
using namespace std::chrono_literals;
using Executor = asio::io_context::executor_type;  // named, since the default one is slower to compile and to run
using Socket = asio::basic_stream_socket<tcp, Executor>;
using Acceptor = asio::basic_socket_acceptor<tcp, Executor>;
using Request = http::request<http::string_body>;

constexpr std::size_t LargestBody = 16 << 20;
constexpr std::size_t LargestFrame = 64 << 10;    // that a client sends
constexpr std::size_t SmallestToCompress = 1024;  // what fits one packet gains nothing

// Otherwise a program that a test starts would hold the socket open after the server has closed it.
void KeepFromChildren(int descriptor) { fcntl(descriptor, F_SETFD, FD_CLOEXEC); }

// Always has room for a whole frame: when a frame ends just behind a full buffer, Beast 1.81 fails at the next
// compressed one.
struct Inbox : beast::flat_buffer {
    mutable_buffers_type prepare(std::size_t size) { return beast::flat_buffer::prepare(std::max(size, LargestFrame)); }
};

class Connection;

// What the sockets of one listener share.
struct Switchboard {
    Listener::Events& Events;
    std::map<ConnectionId, std::shared_ptr<Connection>> Connections{};
    ConnectionId LastId = 0;

    void Forget(ConnectionId id) {
        if (Connections.erase(id)) Events.OnClosed(id);
    }
};

// One WebSocket. It takes frames to send from the start: the client is the first to know that the handshake is over.
class Connection : public std::enable_shared_from_this<Connection> {
public:
    Connection(Switchboard& board, ConnectionId id, Socket socket)
        : _board(board), _id(id), _stream(std::move(socket)) {
        websocket::permessage_deflate deflate;
        deflate.server_enable = true;
        deflate.msg_size_threshold = SmallestToCompress;
        _stream.set_option(deflate);
        _stream.set_option(websocket::stream_base::timeout{5s, websocket::stream_base::none(), false});
        _stream.auto_fragment(false);
        _stream.control_callback([this](websocket::frame_type kind, beast::string_view) {
            if (kind == websocket::frame_type::pong && !_pinged.empty()) _pinged.pop_front();
        });
    }

    void Accept(const Request& upgrade) {
        _stream.async_accept(upgrade, [this, self = shared_from_this()](error_code error) {
            if (error) return End();
            Read();
            WriteNext();
        });
    }

    void Send(std::string frame) {
        _outbox.push_back({std::move(frame)});
        if (!_isBusy) WriteNext();
    }

    // Lets go of `held` once the client has read all that was sent so far, or never will.
    void HoldUntilRead(std::shared_ptr<void> held) {
        _outbox.push_back({{}, std::move(held)});
        if (!_isBusy) WriteNext();
    }

    void Close() {
        _isClosing = true;
        _pinged.clear();
        std::erase_if(_outbox, [](const Item& item) { return item.HeldUntilRead != nullptr; });
        if (!_isBusy) WriteNext();
    }

private:
    struct Item {
        std::string Frame;
        std::shared_ptr<void> HeldUntilRead{};  // for a ping: the client answers it when it has read all before it
    };

    void End() {
        _isClosing = true;
        _pinged.clear();
        _outbox.clear();
        _board.Forget(_id);
    }

    void Read() {
        _stream.async_read(_buffer, [this, self = shared_from_this()](error_code error, std::size_t) {
            if (error) return End();
            const std::string frame = beast::buffers_to_string(_buffer.data());
            _buffer.clear();
            _speaksText = _stream.got_text();
            Read();  // first, so that a frame that makes the server throw doesn't leave the connection deaf
            if (!_isClosing) _board.Events.OnFrame(_id, frame);
        });
    }

    void WriteNext() {
        _isBusy = !_outbox.empty() || _isClosing;
        if (!_outbox.empty()) {
            _writing = std::move(_outbox.front());
            _outbox.pop_front();
            const auto onWritten = [this, self = shared_from_this()](error_code error, std::size_t = 0) {
                error ? End() : WriteNext();
            };
            if (_writing.HeldUntilRead) {
                _pinged.push_back(std::move(_writing.HeldUntilRead));
                return _stream.async_ping({}, onWritten);
            }
            _stream.text(_speaksText);
            _stream.async_write(asio::buffer(_writing.Frame), onWritten);
        } else if (_isClosing) {
            _stream.async_close(websocket::close_code::going_away, [self = shared_from_this()](error_code) {});
        }
    }

    Switchboard& _board;
    const ConnectionId _id;
    websocket::stream<Socket> _stream;
    Inbox _buffer;
    std::deque<Item> _outbox;
    Item _writing;
    std::deque<std::shared_ptr<void>> _pinged;  // not answered yet, the oldest first
    bool _isBusy = true;                        // with the handshake, a frame or the closing
    bool _isClosing = false;
    bool _speaksText = false;
};

HttpRequest Simplify(Request request) {
    HttpRequest plain{request.method_string(), request.target(), {}, std::move(request.body())};
    for (const auto& header : request) {
        std::string name = header.name_string();
        for (char& letter : name) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
        plain.Headers[name] = header.value();
    }
    return plain;
}

// A socket as long as it speaks HTTP. Only its pending operation keeps it alive.
class Visitor : public std::enable_shared_from_this<Visitor> {
public:
    Visitor(Switchboard& board, Socket socket) : _board(board), _socket(std::move(socket)) {}

    void Read() {
        _parser.emplace().body_limit(LargestBody);
        http::async_read(_socket, _buffer, *_parser, [this, self = shared_from_this()](error_code error, std::size_t) {
            if (!error) Serve(_parser->release());
        });
    }

private:
    void Serve(Request request) {
        // A browser names the page that asks. No page may ask here, or any open one could play in the player's place.
        if (request.count(http::field::origin)) return Respond({403}, /*staysOpen=*/false);
        if (!websocket::is_upgrade(request)) {
            const bool staysOpen = request.keep_alive();
            return Respond(_board.Events.OnHttp(Simplify(std::move(request))), staysOpen);
        }
        const ConnectionId id = ++_board.LastId;
        if (const int refusal = _board.Events.OnUpgrade(id)) return Respond({refusal}, /*staysOpen=*/false);
        _board.Connections[id] = std::make_shared<Connection>(_board, id, std::move(_socket));
        _board.Connections[id]->Accept(request);
    }

    void Respond(HttpResponse response, bool staysOpen) {
        if (response.Delivery == Delivery::HangUp) return;
        if (response.Delivery == Delivery::Never)
            return _socket.async_wait(Socket::wait_read, [self = shared_from_this()](error_code) {});

        const bool isCutOff = response.Delivery == Delivery::CutOff;
        _response = {};
        _response.result(response.Status);
        _response.set(http::field::content_type, response.ContentType);
        if (!response.Location.empty()) _response.set(http::field::location, response.Location);
        _response.keep_alive(staysOpen && !isCutOff);
        _response.body() = std::move(response.Body);
        _response.prepare_payload();
        if (isCutOff) _response.body().resize(_response.body().size() / 2);
        http::async_write(_socket, _response, [this, self = shared_from_this()](error_code error, std::size_t) {
            if (!error && _response.keep_alive()) Read();
        });
    }

    Switchboard& _board;
    Socket _socket;
    beast::flat_buffer _buffer;
    std::optional<http::request_parser<http::string_body>> _parser;
    http::response<http::string_body> _response;
};

Acceptor ListenFrom(asio::io_context& context, std::uint16_t port) {
    for (;; ++port) {
        try {
            // It reuses the address, so a server that is started again gets the port that its clients know.
            Acceptor acceptor(context, {asio::ip::address_v4::loopback(), port});
            KeepFromChildren(acceptor.native_handle());
            return acceptor;
        } catch (const boost::system::system_error& error) {
            if (error.code() == asio::error::address_in_use && port != 0 && port != UINT16_MAX) continue;
            throw std::runtime_error(fmt::format("cannot listen on port {}: {}", port, error.code().message()));
        }
    }
}

}  // namespace

struct Listener::Inside {
    Inside(std::uint16_t port, Events& events) : Board{events}, Door(ListenFrom(Context, port)) {}

    void Accept() {
        Door.async_accept([this](error_code error, Socket socket) {
            if (error) {  // out of descriptors, most likely: asking again at once would spin
                AcceptPause.expires_after(100ms);
                return AcceptPause.async_wait([this](error_code) { Accept(); });
            }
            Accept();
            KeepFromChildren(socket.native_handle());
            socket.set_option(tcp::no_delay(true), error);
            std::make_shared<Visitor>(Board, std::move(socket))->Read();
        });
    }

    void CountSeconds() {
        Second.expires_after(1s);
        Second.async_wait([this](error_code) {
            CountSeconds();
            Board.Events.OnSecond();
        });
    }

    void Work() {
        Accept();
        CountSeconds();
        while (!Context.stopped()) {
            try {
                Context.run();
            } catch (const std::exception& fault) {
                Board.Events.OnFault(fault.what());
            }
        }
    }

    asio::io_context Context{1};
    Switchboard Board;
    Acceptor Door;
    const std::uint16_t Port = Door.local_endpoint().port();
    asio::steady_timer AcceptPause{Context}, Second{Context};
    std::thread Thread;
};

Listener::Listener(std::uint16_t port, Events& events) : _inside(std::make_unique<Inside>(port, events)) {
    _inside->Thread = std::thread(&Inside::Work, _inside.get());
}

Listener::~Listener() {
    _inside->Context.stop();
    _inside->Thread.join();
}

std::uint16_t Listener::Port() const { return _inside->Port; }

void Listener::Run(std::function<void()> action) {
    std::packaged_task<void()> task(std::move(action));
    auto done = task.get_future();
    asio::post(_inside->Context, [task = std::move(task)]() mutable { task(); });
    done.get();
}

void Listener::AwaitReaders() {
    auto held = std::make_shared<std::promise<void>>();
    const std::future<void> letGo = held->get_future();
    Run([&] {
        for (const auto& [id, connection] : _inside->Board.Connections) connection->HoldUntilRead(held);
        held.reset();
    });
    letGo.wait();
}

void Listener::Send(ConnectionId connection, std::string frame) {
    const auto found = _inside->Board.Connections.find(connection);
    if (found != _inside->Board.Connections.end()) found->second->Send(std::move(frame));
}

void Listener::Close(ConnectionId connection) {
    const auto found = _inside->Board.Connections.find(connection);
    if (found == _inside->Board.Connections.end()) return;
    found->second->Close();
    _inside->Board.Forget(connection);
}

}  // namespace Server
