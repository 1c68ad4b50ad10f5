#include "tests/framework/net/transport/ScriptedPeer.h"

#include <csignal>
#include <netinet/in.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <unistd.h>

namespace Tessane {

namespace {

const unsigned char* Bytes(const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); }

std::shared_ptr<SSL_CTX> SelfSigned(const std::string& name) {
    const std::shared_ptr<EVP_PKEY> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::shared_ptr<X509> certificate(X509_new(), X509_free);
    X509* made = certificate.get();
    X509_gmtime_adj(X509_getm_notBefore(made), -60);
    X509_gmtime_adj(X509_getm_notAfter(made), 3600);
    X509_NAME_add_entry_by_txt(X509_get_subject_name(made), "CN", MBSTRING_ASC, Bytes(name), -1, -1, 0);
    X509_set_issuer_name(made, X509_get_subject_name(made));
    X509_set_pubkey(made, key.get());
    X509_sign(made, key.get(), EVP_sha256());

    const std::shared_ptr<SSL_CTX> context(SSL_CTX_new(TLS_server_method()), SSL_CTX_free);
    SSL_CTX_use_certificate(context.get(), made);
    SSL_CTX_use_PrivateKey(context.get(), key.get());
    return context;
}

}  // namespace

std::string ScriptedPeer::Line::Read(std::size_t size) {
    std::string bytes(size, '\0');
    for (std::size_t done = 0; done < size;) {
        const long count = Tls ? SSL_read(Tls, &bytes[done], size - done) : read(Socket, &bytes[done], size - done);
        if (count <= 0) throw std::runtime_error("the client has gone");
        done += count;
    }
    return bytes;
}

void ScriptedPeer::Line::Write(std::string_view bytes) {
    if ((Tls ? SSL_write(Tls, bytes.data(), bytes.size()) : write(Socket, bytes.data(), bytes.size())) <= 0)
        throw std::runtime_error("the client has gone");
}

std::string ScriptedPeer::Line::Upgrade() {
    std::string request;
    while (!request.ends_with("\r\n\r\n")) request += Read(1);
    const std::string key = request.substr(request.find("-Key: ") + 6, 24) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
    unsigned char hash[SHA_DIGEST_LENGTH], proof[29];
    EVP_EncodeBlock(proof, SHA1(Bytes(key), key.size(), hash), sizeof hash);
    Write(
        "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: upgrade\r\n"
        "Sec-WebSocket-Extensions: permessage-deflate\r\nSec-WebSocket-Accept: " +
        std::string(proof, proof + 28) + "\r\n\r\n");
    return request;
}

ScriptedPeer::Frame ScriptedPeer::Line::ReadFrame() {
    const auto number = [this](int size) {
        std::size_t value = 0;
        for (const unsigned char byte : Read(size)) value = value << 8 | byte;
        return value;
    };
    const int flags = number(1);
    std::size_t size = number(1) & 0x7F;
    if (size >= 126) size = number(size == 126 ? 2 : 8);
    const std::string mask = Read(4);
    Frame frame{flags & 0x0F, (flags & 0x80) != 0, (flags & 0x40) != 0, Read(size)};
    for (std::size_t i = 0; i < size; ++i) frame.Payload[i] ^= mask[i % 4];
    return frame;
}

void ScriptedPeer::Line::ReadToEnd() {
    for (;;) Read(1);
}

std::string ScriptedPeer::FrameOf(int opcode, std::string_view payload) {
    const std::size_t size = payload.size();
    const int sizeBytes = size < 126 ? 0 : size < 1 << 16 ? 2 : 8;
    std::string frame{static_cast<char>(0x80 | opcode), static_cast<char>(sizeBytes == 0   ? size
                                                                          : sizeBytes == 2 ? 126
                                                                                           : 127)};
    for (int byte = sizeBytes - 1; byte >= 0; --byte) frame += static_cast<char>(size >> 8 * byte);
    return frame.append(payload);
}

ScriptedPeer::ScriptedPeer(std::function<void(Line&)> script, const std::string& certifiedName)
    : _listener(socket(AF_INET, SOCK_STREAM, 0)), _tls(certifiedName.empty() ? nullptr : SelfSigned(certifiedName)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto* general = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    if (bind(_listener, general, size) || listen(_listener, 8) || getsockname(_listener, general, &size))
        throw std::runtime_error("cannot listen");
    _port = ntohs(address.sin_port);
    _thread = std::thread(&ScriptedPeer::Serve, this, std::move(script));
}

ScriptedPeer::~ScriptedPeer() {
    shutdown(_listener, SHUT_RDWR);
    _thread.join();
    close(_listener);
}

void ScriptedPeer::Serve(const std::function<void(Line&)>& script) {
    sigset_t brokenPipe;
    sigemptyset(&brokenPipe);
    sigaddset(&brokenPipe, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &brokenPipe, nullptr);

    for (int socket; (socket = accept(_listener, nullptr, nullptr)) >= 0; ++Played) {
        ++Accepted;
        const timeval patience{5, 0};  // so that a failed test ends
        setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        Line line{socket, _tls ? SSL_new(_tls.get()) : nullptr};
        try {
            if (!line.Tls || (SSL_set_fd(line.Tls, socket) && SSL_accept(line.Tls) == 1)) script(line);
        } catch (const std::runtime_error&) {  // the client has gone, which ends the script
        }
        SSL_free(line.Tls);
        close(socket);
    }
}

std::string ScriptedPeer::Url(const std::string& schemeAndHost) const {
    return schemeAndHost + ":" + std::to_string(_port) + "/game?v=1";
}

void ScriptedPeer::SaveCertificate(const std::filesystem::path& file) const {
    const std::shared_ptr<BIO> out(BIO_new_file(file.c_str(), "w"), BIO_free);
    PEM_write_bio_X509(out.get(), SSL_CTX_get0_certificate(_tls.get()));
}

}  // namespace Tessane
