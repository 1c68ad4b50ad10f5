// The only file that knows Beast. It is slow to compile, so whatever can do without it lies elsewhere.
#include "framework/net/transport/NetworkThread.h"

#include "engine/base/Console.h"
#include "framework/net/mirror/Document.h"
#include "framework/net/transport/ServerAddress.h"
#include "framework/net/transport/WebClientConfig.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <cstdio>
#include <deque>
#include <fmt/format.h>
#include <thread>

namespace Tessane {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::ip::tcp;
using beast::error_code;
using Clock = std::chrono::steady_clock;
using Executor = asio::io_context::executor_type;  // named, since the default one is slower to compile and to run
using Socket = asio::basic_stream_socket<tcp, Executor>;
using Timer = asio::basic_waitable_timer<Clock, asio::wait_traits<Clock>, Executor>;
using Endpoints = std::vector<tcp::endpoint>;

// A setting of 0 or less means no limit.
Clock::duration Limit(int seconds) { return seconds > 0 ? std::chrono::seconds(seconds) : Clock::duration::max(); }

constexpr int SwitchingProtocols = 101;
// Once unpacked. Beast's own limit is 16 MB, which a login may pass. This one keeps a server that has gone mad out of
// the memory, which a message takes several times over.
constexpr std::size_t LargestMessage = 32 << 20;

// A socket with or without TLS: one type for both, so that Beast is compiled once. Beast dictates the names. It also
// notes what Beast does not tell: when the last byte came, and the status of an answer whose body never ends.
struct Line {
    using executor_type = Executor;
    explicit Line(Executor executor) : Tcp(executor) {}

    Executor get_executor() { return Tcp.get_executor(); }
    Socket& next_layer() { return Tcp; }
    template <class Buffers, class Handler>
    void async_read_some(const Buffers& buffers, Handler&& handler) {
        auto onRead = [this, buffers, handler = std::move(handler)](error_code error, std::size_t size) mutable {
            if (size > 0) HeardAt = Clock::now();
            if (size > 0 && Status == 0) {
                Head.resize(Head.size() + size);
                asio::buffer_copy(asio::buffer(Head) + (Head.size() - size), buffers);
                if (Head.find("\r\n\r\n") != Head.npos) std::sscanf(Head.c_str(), "HTTP/%*s %3d", &Status);
                if (IsRefused()) error = websocket::error::upgrade_declined;
            }
            handler(error, size);
        };
        if (Tls) return Tls->async_read_some(buffers, std::move(onRead));
        Tcp.async_read_some(buffers, std::move(onRead));
    }
    template <class Buffers, class Handler>
    void async_write_some(const Buffers& buffers, Handler&& handler) {
        if (Tls) return Tls->async_write_some(buffers, std::move(handler));
        Tcp.async_write_some(buffers, std::move(handler));
    }
    template <class Handler>
    friend void async_teardown(beast::role_type role, Line& line, Handler&& handler) {
        if (line.Tls) return beast::async_teardown(role, *line.Tls, std::move(handler));
        websocket::async_teardown(role, line.Tcp, std::move(handler));
    }

    bool IsRefused() const { return Status != 0 && Status != SwitchingProtocols; }

    Socket Tcp;
    std::optional<asio::ssl::stream<Socket&>> Tls;
    Clock::time_point HeardAt;
    std::string Head;  // what has come until the headers of the answer to the upgrade request were whole
    int Status = 0;    // of that answer
};

// Beast 1.81 fails at the next compressed message when one ends just behind a full buffer. So there is always room for
// a whole one. It is made in large steps, since a message may come in thousands of pieces.
struct Inbox : beast::flat_buffer {
    static constexpr std::size_t Room = 1 << 20;
    mutable_buffers_type prepare(std::size_t size) {
        if (capacity() - this->size() < Room) reserve(2 * (this->size() + Room));
        return beast::flat_buffer::prepare(std::max(size, Room));
    }
};

// A lookup cannot be cancelled, and Asio's own would hold up the quit. So each gets a thread that nobody waits for.
class NameLookup : public std::enable_shared_from_this<NameLookup> {
public:
    explicit NameLookup(Executor executor) : _executor(executor) {}

    void Start(const ServerAddress& address, std::function<void(error_code, const Endpoints&)> answer) {
        std::thread([self = shared_from_this(), address, answer = std::move(answer)] {
            asio::io_context own;
            error_code error;
            const auto found = tcp::resolver(own).resolve(address.Host, std::to_string(address.Port), error);
            const std::lock_guard lock(self->_mutex);
            if (self->_executor)
                asio::post(*self->_executor, std::bind_front(answer, error, Endpoints(found.begin(), found.end())));
        }).detach();
    }

    void DropAnswers() {
        const std::lock_guard lock(_mutex);
        _executor.reset();
    }

private:
    std::mutex _mutex;
    std::optional<Executor> _executor;
};

// Kept alive by its own handlers. All but Send and Close runs on the network thread.
class Connection final : public WebSocket, public std::enable_shared_from_this<Connection> {
public:
    Connection(Executor executor, NameLookup& lookup, bool& offersCompression, const WebClientConfig& config,
               std::unique_ptr<Listener> listener)
        : _executor(executor),
          _lookup(lookup),
          _offersCompression(offersCompression),
          _config(config),
          _listener(std::move(listener)),
          _timer(executor),
          _shareTimer(executor),
          _silenceTimer(executor) {}

    void Start(const std::string& url) {
        const auto address = ParseServerAddress(url);
        if (!address) return Reject(fmt::format("invalid server address: \"{}\"", url));
        _address = *address;
        BeginAttempt();
    }

    void Send(std::string frame, FrameKind kind) override {
        asio::post(_executor, [this, self = shared_from_this(), frame = std::move(frame), kind]() mutable {
            if (_state != State::Open) return;
            _outbox.emplace_back(std::move(frame), kind);
            if (_outbox.size() == 1) WriteNext();
        });
    }

    void Close() override {
        asio::post(_executor, [this, self = shared_from_this()] {
            if (_state == State::Closing) return;
            if (_state != State::Open) return End();
            _state = State::Closing;
            if (_outbox.empty()) WriteNext();
        });
    }

private:
    enum class State { LookingUp, Connecting, Upgrading, Open, Closing, Ended };

    // One handler type for every operation: each further one would compile Beast's and OpenSSL's layers again.
    struct Step {
        std::shared_ptr<Connection> Self;
        void (Connection::*Method)(error_code);
        void operator()(error_code error, const auto&...) const {
            if (Self->_state != State::Ended) (Self.get()->*Method)(error);
        }
    };
    Step Then(void (Connection::*method)(error_code)) { return {shared_from_this(), method}; }

    void BeginAttempt() {
        ++_attempt;
        _state = State::LookingUp;
        _stream.emplace(_executor);
        _timer.expires_after(Limit(_config.ConnectionTimeoutSec));
        _timer.async_wait(Then(&Connection::OnConnectingTooLong));

        error_code isName;
        const auto number = asio::ip::make_address(_address.Host, isName);
        if (!isName) return OnFound({}, {{number, _address.Port}});
        _lookup.Start(_address, [weak = weak_from_this(), attempt = _attempt](error_code error, const auto& found) {
            const auto self = weak.lock();
            if (self && self->_attempt == attempt && self->_state == State::LookingUp) self->OnFound(error, found);
        });
    }

    bool IsOverdue() const { return _timer.expiry() <= Clock::now(); }

    void OnConnectingTooLong(error_code cancelled) {
        if (cancelled || !IsOverdue()) return;
        if (_state == State::LookingUp) return FailAttempt(asio::error::timed_out);
        if (_state == State::Connecting) beast::close_socket(_stream->next_layer().Tcp);  // fails the running step
    }

    void OnFound(error_code error, const Endpoints& endpoints) {
        if (error) return FailAttempt(error);
        _state = State::Connecting;
        _endpoints.assign(endpoints.begin(), endpoints.end());
        TryNextAddress();
    }

    // Each address gets its share of the time that is left: the first may swallow all that is sent to it.
    void TryNextAddress() {
        const auto left = _timer.expiry() - Clock::now();
        _shareTimer.expires_after(left / std::ssize(_endpoints));
        _shareTimer.async_wait(Then(&Connection::OnShareOver));
        const tcp::endpoint next = _endpoints.front();
        _endpoints.pop_front();
        _stream->next_layer().Tcp.async_connect(next, Then(&Connection::OnConnected));
    }

    void OnShareOver(error_code cancelled) {
        const bool isOver = !cancelled && _shareTimer.expiry() <= Clock::now();
        if (isOver && _state == State::Connecting) beast::close_socket(_stream->next_layer().Tcp);
    }

    void OnConnected(error_code error) {
        _shareTimer.expires_at(Clock::time_point::max());
        Line& line = _stream->next_layer();
        if (!error) line.Tcp.set_option(tcp::no_delay(true), error);
        if (error && !_endpoints.empty() && !IsOverdue()) {
            beast::close_socket(line.Tcp);
            return TryNextAddress();
        }
        if (error) return FailAttempt(error);
        if (!_address.IsSecure) return Upgrade();

        asio::ssl::context context(asio::ssl::context::tls_client);
        context.set_default_verify_paths(error);  // without authorities no certificate is trusted
        context.set_verify_mode(asio::ssl::verify_peer);
        SSL* tls = line.Tls.emplace(line.Tcp, context).native_handle();
        const char* host = _address.Host.c_str();
        const bool isNumber = X509_VERIFY_PARAM_set1_ip_asc(SSL_get0_param(tls), host);
        if (!isNumber && !(SSL_set1_host(tls, host) && SSL_set_tlsext_host_name(tls, host)))
            return Reject("invalid server name: " + _address.Host);
        line.Tls->async_handshake(asio::ssl::stream_base::client, Then(&Connection::OnSecured));
    }

    void OnSecured(error_code error) {
        if (const long verdict = SSL_get_verify_result(_stream->next_layer().Tls->native_handle()))
            return Reject(
                fmt::format("certificate of {} refused: {}", _address.Host, X509_verify_cert_error_string(verdict)));
        if (error) return FailAttempt(error);
        Upgrade();
    }

    void Upgrade() {
        _state = State::Upgrading;
        _timer.expires_at(Clock::time_point::max());

        websocket::permessage_deflate deflate;  // by default with windows of 15 bits that outlast a message
        deflate.client_enable = _offersCompression;
        deflate.compLevel = std::clamp(_config.CompressionLevel, 0, 9);
        deflate.msg_size_threshold = std::max(_config.MinDataLengthToCompress, 0);
        _stream->set_option(deflate);
        // Beast's own idle time-out strikes anywhere between half its time and the whole.
        _stream->set_option(websocket::stream_base::timeout{.handshake_timeout = Limit(_config.TimeoutSec),
                                                            .idle_timeout = websocket::stream_base::none(),
                                                            .keep_alive_pings = false});
        _stream->set_option(websocket::stream_base::decorator(
            [](websocket::request_type& request) { request.set(beast::http::field::cache_control, "no-cache"); }));
        _stream->auto_fragment(false);
        _stream->read_message_max(LargestMessage);

        _askedAt = Clock::now();
        _stream->async_handshake(_address.Authority, _address.Target, Then(&Connection::OnUpgraded));
    }

    void OnUpgraded(error_code error) {
        const int status = _stream->next_layer().Status;
        if (status == 0) return FailAttempt(error);
        _listener->OnStatus(status);
        if (error) return Fail(fmt::format("{} (HTTP {})", error.message(), status));

        _state = State::Open;
        _listener->OnOpen(std::chrono::round<std::chrono::milliseconds>(Clock::now() - _askedAt));
        Read();
        if (_config.StartPingThread) AwaitPing({});
        if (_config.CloseAfterNoMessageSec > 0) WatchSilence({});
    }

    void FailAttempt(error_code error) {
        if (_attempt <= _config.MaxRetries) return BeginAttempt();
        Fail((IsOverdue() ? error_code(asio::error::timed_out) : error).message());
    }

    // Piece by piece: Beast's own loop goes on reading a message of which async_close has already skipped the rest.
    void Read() { _stream->async_read_some(_inbox, 0, Then(&Connection::OnRead)); }

    void OnRead(error_code error) {
        if (error == websocket::error::closed && _state == State::Open) {
            const websocket::close_reason& reason = _stream->reason();
            _listener->OnClosed(reason.code, {reason.reason.begin(), reason.reason.end()});
            return End();
        }
        if (error.category() == make_error_code(beast::zlib::error::end_of_stream).category())
            _offersCompression = false;
        if (error) return Fail(error.message());
        if (_state == State::Closing) return;
        if (!_stream->is_message_done()) return Read();

        std::memset(_inbox.prepare(Document::SpareBytes).data(), 0, Document::SpareBytes);
        _listener->OnFrame({static_cast<const char*>(_inbox.data().data()), _inbox.size()},
                           _stream->got_text() ? FrameKind::Text : FrameKind::Binary);
        _inbox.clear();
        _stream->next_layer().HeardAt = Clock::now();  // the listener's time is not the server's silence
        Read();
    }

    void WriteNext() {
        if (!_outbox.empty()) {
            const auto& [frame, kind] = _outbox.front();
            _stream->text(kind == FrameKind::Text);
            // Beast cuts a compressed message into frames of this buffer's size.
            _stream->write_buffer_bytes(std::max(_stream->write_buffer_bytes(), 2 * frame.size()));
            _stream->async_write(asio::buffer(frame), Then(&Connection::OnWritten));
        } else if (_state == State::Closing) {
            _stream->async_close(websocket::close_code::normal, Then(&Connection::OnCloseAnswered));
        }
    }

    // A write that fails is left to the reading, which knows whether the server has closed in good order.
    void OnWritten(error_code error) {
        if (error && _state == State::Closing) return End();
        _outbox.pop_front();
        WriteNext();
    }

    void OnCloseAnswered(error_code) { End(); }

    void AwaitPing(error_code error) {
        if (error) return;
        _timer.expires_after(Limit(_config.PingFrequencySec));
        _timer.async_wait(Then(&Connection::Ping));
    }

    void Ping(error_code cancelled) {
        if (!cancelled && _state == State::Open) _stream->async_ping({}, Then(&Connection::AwaitPing));
    }

    void WatchSilence(error_code cancelled) {
        if (cancelled) return;
        const auto end = _stream->next_layer().HeardAt + Limit(_config.CloseAfterNoMessageSec);
        if (end <= Clock::now()) return Fail(error_code(beast::error::timeout).message());
        _silenceTimer.expires_at(end);
        _silenceTimer.async_wait(Then(&Connection::WatchSilence));
    }

    void Reject(std::string fault) {
        _listener->OnFault(fault);
        Fail(std::move(fault));
    }

    void Fail(std::string reason) {
        if (_state != State::Closing) _listener->OnError(std::move(reason));
        End();
    }

    void End() {
        _state = State::Ended;
        _timer.cancel();
        _shareTimer.cancel();
        _silenceTimer.cancel();
        if (_stream) beast::close_socket(_stream->next_layer().Tcp);
    }

    const Executor _executor;
    NameLookup& _lookup;
    bool& _offersCompression;
    const WebClientConfig _config;
    const std::unique_ptr<Listener> _listener;
    ServerAddress _address;
    State _state = State::LookingUp;
    int _attempt = 0;
    Timer _timer;                          // first the limit for connecting, then the next ping
    std::deque<tcp::endpoint> _endpoints;  // still to be tried
    Timer _shareTimer;                     // the limit for the one that is being tried
    Timer _silenceTimer;
    std::optional<websocket::stream<Line>> _stream;
    Clock::time_point _askedAt;
    Inbox _inbox;
    std::deque<std::pair<std::string, FrameKind>> _outbox;  // the first is being written
};

}  // namespace

struct NetworkThread::Loop {
    void Run() {
        const auto keepRunning = asio::make_work_guard(Context);
        while (!Context.stopped()) {
            try {
                Context.run();
            } catch (...) {
                Engine::Console::Exception(std::current_exception());
            }
        }
    }

    asio::io_context Context{1};
    const std::shared_ptr<NameLookup> Lookup = std::make_shared<NameLookup>(Context.get_executor());
    // Until a compressed message could not be read. Beast 1.81 refuses those that end with a final block (RFC 7692,
    // 7.2.3.4), and a server that sends one would end each further connection in the same way.
    bool OffersCompression = true;
    std::thread Thread{&Loop::Run, this};
};

NetworkThread::NetworkThread() : _loop(std::make_unique<Loop>()) {}

NetworkThread::~NetworkThread() {
    _loop->Lookup->DropAnswers();
    // Posted, so that what was just sent or closed still gets its one try.
    asio::post(_loop->Context, [&context = _loop->Context] { context.stop(); });
    _loop->Thread.join();
}

std::shared_ptr<WebSocket> NetworkThread::Open(const std::string& address, const WebClientConfig& config,
                                               std::unique_ptr<WebSocket::Listener> listener) {
    const Executor executor = _loop->Context.get_executor();
    const auto connection =
        std::make_shared<Connection>(executor, *_loop->Lookup, _loop->OffersCompression, config, std::move(listener));
    asio::post(executor, [connection, address] { connection->Start(address); });
    return connection;
}

}  // namespace Tessane
