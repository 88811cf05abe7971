#include "tests/support/TestServer.h"

#define BOOST_ERROR_CODE_HEADER_ONLY
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>

#include <algorithm>
#include <condition_variable>
#include <cstdlib>
#include <mutex>
#include <set>
#include <thread>

#include "tests/support/TestFolder.h"

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using tcp = asio::ip::tcp;
using ErrorCode = beast::error_code;

struct Identity {
    std::string certificate;
    std::string key;
};

std::string textOf(const std::function<void(BIO*)>& write) {
    BIO* memory = BIO_new(BIO_s_mem());
    write(memory);
    char* bytes = nullptr;
    long size = BIO_get_mem_data(memory, &bytes);
    std::string text(bytes, size);
    BIO_free(memory);
    return text;
}

Identity makeIdentity() {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    X509_set_version(certificate, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 24 * 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>("test server"), -1, -1, 0);
    X509_set_issuer_name(certificate, name);
    X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1,DNS:localhost");
    X509_add_ext(certificate, names, -1);
    X509_EXTENSION_free(names);
    X509_sign(certificate, key, EVP_sha256());

    Identity identity;
    identity.certificate = textOf([&](BIO* to) { PEM_write_bio_X509(to, certificate); });
    identity.key = textOf([&](BIO* to) { PEM_write_bio_PrivateKey(to, key, nullptr, nullptr, 0, nullptr, nullptr); });
    X509_free(certificate);
    EVP_PKEY_free(key);
    return identity;
}

const Identity& trustedIdentity() {
    static const Identity identity = makeIdentity();
    return identity;
}

}  // namespace

struct TestServer::State {
    explicit State(Kind serverKind) : kind(serverKind), listening(context, {asio::ip::make_address("127.0.0.1"), 0}) {
        if (kind == Kind::Open) return;
        Identity identity = kind == Kind::Secure ? trustedIdentity() : makeIdentity();
        secrets.use_certificate(asio::buffer(identity.certificate), asio::ssl::context::pem);
        secrets.use_private_key(asio::buffer(identity.key), asio::ssl::context::pem);
    }

    using Served = std::function<void(const Request&, Line&)>;

    void accept();
    void talk(tcp::socket socket);
    template <class Stream>
    void serve(Stream& stream);
    template <class Stream>
    bool serveNext(Stream& stream, beast::flat_buffer& buffer);
    bool wait(float seconds) {
        std::unique_lock lock(mutex);
        return !stopped.wait_for(lock, std::chrono::duration<float>(seconds), [this] { return ending; });
    }

    template <class Handlers>
    auto handlerFor(const Handlers& handlers, const std::string& path) {
        std::lock_guard lock(mutex);
        auto found = handlers.find(path.substr(0, path.find('?')));
        if (found == handlers.end()) found = handlers.find("*");
        return found == handlers.end() ? typename Handlers::mapped_type() : found->second;
    }

    const Kind kind;
    asio::io_context context;
    asio::ssl::context secrets{asio::ssl::context::tls_server};
    tcp::acceptor listening;

    std::mutex mutex;
    std::condition_variable stopped;
    bool ending = false;
    std::map<std::string, std::function<Reply(const Request&)>> answers;
    std::map<std::string, Served> misbehaviours;
    std::map<std::string, std::function<void(Chat&)>> chats;
    std::function<void(Line&)> plain;
    std::vector<Request> requests;
    std::set<int> sockets;
    std::vector<std::thread> threads;
    int connections = 0;
    std::thread accepting;
};

namespace {

template <class Stream>
class LineOver : public TestServer::Line {
public:
    LineOver(Stream& stream, std::function<bool(float)> wait) : stream_(stream), wait_(std::move(wait)) {}

    bool send(std::string_view bytes) override {
        ErrorCode error;
        asio::write(stream_, asio::buffer(bytes), error);
        return !error;
    }
    std::string receive() override {
        std::string bytes(64 << 10, '\0');
        ErrorCode error;
        bytes.resize(stream_.read_some(asio::buffer(bytes), error));
        return bytes;
    }
    bool wait(float seconds) override { return wait_(seconds); }

private:
    Stream& stream_;
    std::function<bool(float)> wait_;
};

template <class Stream>
class ChatOver : public TestServer::Chat {
public:
    ChatOver(Stream& stream, std::function<bool(float)> wait) : socket_(stream), wait_(std::move(wait)) {}

    bool accept(const http::request<http::string_body>& request) {
        ErrorCode error;
        socket_.accept(request, error);
        return !error;
    }
    bool send(std::string_view text) override {
        ErrorCode error;
        socket_.write(asio::buffer(text), error);
        return !error;
    }
    std::optional<std::string> receive() override {
        beast::flat_buffer buffer;
        ErrorCode error;
        socket_.read(buffer, error);
        if (error) return std::nullopt;
        return beast::buffers_to_string(buffer.data());
    }
    void close() override {
        ErrorCode ignored;
        socket_.close(websocket::close_code::normal, ignored);
    }
    bool wait(float seconds) override { return wait_(seconds); }

private:
    websocket::stream<Stream&> socket_;
    std::function<bool(float)> wait_;
};

}  // namespace

void TestServer::State::accept() {
    while (true) {
        ErrorCode error;
        tcp::socket socket(context);
        listening.accept(socket, error);
        std::lock_guard lock(mutex);
        if (ending) return;
        if (error) continue;
        ++connections;
        sockets.insert(socket.native_handle());
        threads.emplace_back([this, accepted = std::move(socket)]() mutable { talk(std::move(accepted)); });
    }
}

void TestServer::State::talk(tcp::socket socket) {
    int handle = socket.native_handle();
    socket.set_option(tcp::no_delay(true));
    if (kind == Kind::Open) {
        serve(socket);
    } else {
        asio::ssl::stream<tcp::socket&> secure(socket, secrets);
        ErrorCode error;
        secure.handshake(asio::ssl::stream_base::server, error);
        if (!error) serve(secure);
    }
    std::lock_guard lock(mutex);
    sockets.erase(handle);
    ErrorCode ignored;
    socket.close(ignored);
}

template <class Stream>
void TestServer::State::serve(Stream& stream) {
    std::function<void(Line&)> function;
    {
        std::lock_guard lock(mutex);
        function = plain;
    }
    if (function) {
        LineOver<Stream> line(stream, [this](float seconds) { return wait(seconds); });
        return function(line);
    }
    beast::flat_buffer buffer;
    while (serveNext(stream, buffer)) continue;
}

/// Answers one request. False when the line is to be cut.
template <class Stream>
bool TestServer::State::serveNext(Stream& stream, beast::flat_buffer& buffer) {
    http::request_parser<http::string_body> parser;
    parser.body_limit(1u << 30);
    ErrorCode error;
    http::read(stream, buffer, parser, error);
    if (error) return false;

    const auto& message = parser.get();
    Request request{message.method_string().to_string(), message.target().to_string(), {}, message.body()};
    for (const auto& field : message) {
        std::string name = field.name_string().to_string();
        std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
        request.headers[name] = field.value().to_string();
    }
    {
        std::lock_guard lock(mutex);
        requests.push_back(request);
    }
    auto waiting = [this](float seconds) { return wait(seconds); };

    if (auto misbehave = handlerFor(misbehaviours, request.path)) {
        LineOver<Stream> line(stream, waiting);
        misbehave(request, line);
        return false;
    }
    if (websocket::is_upgrade(message)) {
        auto talk = handlerFor(chats, request.path);
        ChatOver<Stream> chat(stream, waiting);
        if (talk && chat.accept(message)) talk(chat);
        return false;
    }

    auto work = handlerFor(answers, request.path);
    Reply reply = work ? work(request) : Reply{404, "not here", {}, 0};
    if (reply.delay > 0 && !wait(reply.delay)) return false;
    http::response<http::string_body> response(static_cast<http::status>(reply.status), message.version(), reply.body);
    for (const std::string& header : reply.headers) {
        size_t colon = header.find(':');
        response.insert(header.substr(0, colon), header.substr(header.find_first_not_of(' ', colon + 1)));
    }
    response.keep_alive(message.keep_alive());
    response.prepare_payload();
    http::write(stream, response, error);
    return !error && response.keep_alive();
}

TestServer::TestServer(Kind kind) : state_(std::make_unique<State>(kind)) {
    state_->accepting = std::thread([state = state_.get()] { state->accept(); });
}

TestServer::~TestServer() {
    {
        std::lock_guard lock(state_->mutex);
        state_->ending = true;
        for (int socket : state_->sockets) shutdown(socket, SHUT_RDWR);
    }
    state_->stopped.notify_all();
    shutdown(state_->listening.native_handle(), SHUT_RDWR);
    state_->accepting.join();
    for (std::thread& thread : state_->threads) thread.join();
}

uint16_t TestServer::port() const { return state_->listening.local_endpoint().port(); }

std::string TestServer::address(std::string_view path) const {
    const char* scheme = state_->kind == Kind::Open ? "http" : "https";
    return std::string(scheme) + "://127.0.0.1:" + std::to_string(port()) + std::string(path);
}

std::string TestServer::chatAddress(std::string_view path) const { return "ws" + address(path).substr(4); }

void TestServer::reply(std::string_view path, Reply reply) {
    answer(path, [reply = std::move(reply)](const Request&) { return reply; });
}

void TestServer::answer(std::string_view path, std::function<Reply(const Request&)> answer) {
    std::lock_guard lock(state_->mutex);
    state_->answers[std::string(path)] = std::move(answer);
}

void TestServer::misbehave(std::string_view path, std::function<void(const Request&, Line&)> function) {
    std::lock_guard lock(state_->mutex);
    state_->misbehaviours[std::string(path)] = std::move(function);
}

void TestServer::chat(std::string_view path, std::function<void(Chat&)> function) {
    std::lock_guard lock(state_->mutex);
    state_->chats[std::string(path)] = std::move(function);
}

void TestServer::plain(std::function<void(Line&)> function) {
    std::lock_guard lock(state_->mutex);
    state_->plain = std::move(function);
}

std::vector<TestServer::Request> TestServer::requests() const {
    std::lock_guard lock(state_->mutex);
    return state_->requests;
}

int TestServer::connections() const {
    std::lock_guard lock(state_->mutex);
    return state_->connections;
}

void TestServer::trustSecureServers() {
    static const TestFolder folder;
    static const std::string file = folder.write("certificate.pem", trustedIdentity().certificate);
    setenv("SSL_CERT_FILE", file.c_str(), 1);
}
