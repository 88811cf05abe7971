/*
 * Runs WebSocket connections on one network thread with Boost.Beast and brings their news back to
 * the engine thread. A WebSocket owns a line, whose public calls are posted to the network thread;
 * there it resolves, connects, secures the stream if asked to, shakes hands and then reads message
 * after message. Reports return through the Director, which finds the socket in a map that only
 * the engine thread touches, and `hear` turns them into state changes and handler calls. Since
 * each side keeps to its own data, the lines need no locks.
 */
#include "engine/services/WebSocket.h"

#include "engine/base/Background.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/services/Certificates.h"

// Without Boost's compiled libraries.
#define BOOST_ERROR_CODE_HEADER_ONLY
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <cstdlib>
#include <deque>
#include <thread>
#include <unordered_map>

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using tcp = asio::ip::tcp;
using ErrorCode = beast::error_code;
using PlainStream = beast::tcp_stream;
using SecureStream = beast::ssl_stream<beast::tcp_stream>;

// Holds for connecting and, counted anew, for the TLS handshake.
constexpr auto connectTime = std::chrono::seconds(15);
/// For each step of opening and of closing.
constexpr auto handshakeTime = std::chrono::seconds(10);
/// Not every message is answered, so one counts as under way for no longer than this.
constexpr auto answerTime = std::chrono::milliseconds(250);
// 1048576 bytes; a longer incoming message fails the read and so ends the line.
constexpr size_t largestMessage = 1 << 20;

/// All lines share one thread.
class Network {
public:
    Network() {
        // Set before there is a stream, because each one takes over this mode when it is made.
        certificates.set_verify_mode(asio::ssl::verify_peer);
        thread_ = std::thread([this] {
            // Without the guard `run` would return as soon as there is nothing to do, and later
            // lines would never be served.
            auto work = asio::make_work_guard(context);
            context.run();
        });
    }
    // Must not be called on the network thread, which would then wait for itself. Handlers that
    // haven't run by now are left out.
    void end() {
        context.stop();
        thread_.join();
    }

    /// It takes longer than a frame, so this thread does it, before the first handshake.
    void readCertificates() {
        // Needs no lock, since only the network thread comes here.
        if (std::exchange(hasCertificates_, true)) return;
        certificates.set_default_verify_paths();
        const char* file = certificateFile();
        ErrorCode error;
        if (file) certificates.load_verify_file(file, error);
        if (error) logLine("The certificates in %s can't be read", file);
    }

    // The 1 tells Asio that a single thread runs it.
    asio::io_context context{1};
    asio::ssl::context certificates{asio::ssl::context::tls_client};

private:
    bool hasCertificates_ = false;
    std::thread thread_;
};

Network& network() {
    // Never destroyed: lines may end after it, and begin while another thread ends the process.
    static auto& network = *new Network();
    [[maybe_unused]] static const int atExit = std::atexit([] { network.end(); });
    return network;
}

struct Address {
    bool secure = false;
    std::string server;  // host and port as they stand
    std::string host;
    std::string port;
    std::string path;
};

/// One without a host when the text is no address of a WebSocket.
Address parse(std::string_view text) {
    Address address;
    if (text.starts_with("wss://"))
        address.secure = true;
    else if (!text.starts_with("ws://"))
        return {};
    text.remove_prefix(address.secure ? 6 : 5);

    size_t end = std::min(text.find_first_of("/?"), text.size());
    std::string_view server = text.substr(0, end);
    address.server = server;
    address.path = text.substr(end);
    if (!address.path.starts_with('/')) address.path.insert(0, "/");

    size_t colon = server.rfind(':');
    // The colons inside a bare IPv6 address are no port: "[::1]" keeps the standard one, while
    // "[::1]:90" has port 90.
    if (colon == std::string_view::npos || server.ends_with(']')) colon = server.size();
    address.host = server.substr(0, colon);
    address.port = colon < server.size() ? server.substr(colon + 1) : address.secure ? "443" : "80";
    // The resolver wants the address without brackets; `server` keeps them for the handshake.
    if (address.host.starts_with('[') && address.host.ends_with(']'))
        address.host = address.host.substr(1, address.host.size() - 2);
    return address;
}

}  // namespace

struct WebSocket::Report {
    enum class Kind : uint8_t { Opened, Message, Closed } kind;
    /// The message, or what went wrong.
    std::string text;
};

/// The part of a connection that the network thread works on. The engine thread hands it work and hears its reports.
class WebSocket::Line : public std::enable_shared_from_this<Line> {
public:
    explicit Line(Address address) : address_(std::move(address)) {}
    virtual ~Line() = default;

    /// Engine thread. Lines whose socket has gone or hung up are no longer in here.
    static std::unordered_map<Line*, WeakPtr<WebSocket>>& heard() {
        static auto& sockets = *new std::unordered_map<Line*, WeakPtr<WebSocket>>();
        return sockets;
    }

    virtual void open() = 0;
    virtual void send(std::string text) = 0;
    /// What was sent before still goes out. Nobody waits for the end of a line that nobody hears any more.
    virtual void close(std::unique_ptr<Background::Pending> awaited = nullptr) = 0;

    void report(Report::Kind kind, std::string text = "") {
        // The report holds the line, so its address can't pass to a new line while the report is
        // under way and the search in the map can't hit the wrong socket.
        Director::runLater(unowned([line = shared_from_this(), report = Report{kind, std::move(text)}] {
            auto entry = heard().find(line.get());
            if (entry == heard().end()) return;
            // A strong reference, because a handler may give up the last other one while `hear` is
            // still running.
            RefPtr<WebSocket> socket = entry->second.get();
            if (socket) socket->hear(report);
        }));
    }

protected:
    const Address address_;
};

template <class Stream>
class WebSocket::LineOver : public Line {
public:
    template <class... Args>
    explicit LineOver(Address address, Args&&... args)
        : Line(std::move(address)), resolver_(network().context), socket_(std::forward<Args>(args)...) {}

    void open() override {
        run([this] {
            resolver_.async_resolve(address_.host, address_.port, step([this](auto& found) { connect(found); }));
        });
    }

    void send(std::string text) override {
        run([this, text = std::move(text), awaited = std::make_unique<Background::Pending>()]() mutable {
            awaitAnswer(std::move(awaited));
            outgoing_.push_back(std::move(text));
            // Beast allows one write at a time. A size of 1 means that none is under way;
            // otherwise the running one goes on with this text when it is done.
            if (outgoing_.size() == 1) write();
        });
    }

    void close(std::unique_ptr<Background::Pending> awaited) override {
        run([this, awaited = std::move(awaited)]() mutable {
            if (ended_) return;
            // Done even on a second call: hanging up after an orderly close brings no Pending, and
            // so lets go of the earlier one.
            pending_ = std::move(awaited);
            if (std::exchange(closing_, true)) return;
            // Before the handshake is complete there is nobody to say goodbye to. Closing makes
            // the step under way fail, which leads to `end`; a lookup still running is caught in
            // `connect`.
            if (!socket_.is_open()) return connection().close();
            patience_.expires_after(handshakeTime);
            patience_.async_wait([self = shared_from_this(), this](ErrorCode error) {
                // Cancelling the timer in `end` also calls this, but with an error, so only a real
                // timeout closes the connection.
                if (!error) connection().close();
            });
            // Otherwise `write` says it after the last message.
            if (outgoing_.empty()) sayGoodbye();
        });
    }

private:
    auto& connection() { return beast::get_lowest_layer(socket_); }

    template <class Work>
    void run(Work work) {
        // The handler owns a share in the line, so the line outlives its socket until the work is
        // done.
        asio::post(network().context, [self = shared_from_this(), work = std::move(work)]() mutable { work(); });
    }

    /// The next step, if this one went well.
    template <class Next>
    auto step(Next next) {
        // Results arrive as named values, so `next` can take them by reference. Each step holds
        // the line alive, too.
        return [self = shared_from_this(), this, next](ErrorCode error, auto&&... results) mutable {
            if (error) return end(error);
            next(results...);
        };
    }

    void connect(const tcp::resolver::results_type& found) {
        if (closing_) return end(asio::error::operation_aborted);
        connection().expires_after(connectTime);
        connection().async_connect(found, step([this](auto&...) {
                                       if constexpr (std::is_same_v<Stream, SecureStream>)
                                           secure();
                                       else
                                           shakeHands();
                                   }));
    }

    void secure() {
        auto& stream = socket_.next_layer();
        network().readCertificates();
        // Tells the server which host is wanted, so that one serving several can choose its
        // certificate. The next line checks that the certificate received is for this host.
        SSL_set_tlsext_host_name(stream.native_handle(), address_.host.c_str());
        stream.set_verify_callback(asio::ssl::host_name_verification(address_.host));
        connection().expires_after(connectTime);
        stream.async_handshake(asio::ssl::stream_base::client, step([this] { shakeHands(); }));
    }

    void shakeHands() {
        // From here on the WebSocket layer has timeouts of its own, and Beast requires the lower
        // one to be off.
        connection().expires_never();
        ErrorCode ignored;
        // Small messages go out at once instead of being gathered. The connection works without
        // it, so a failure doesn't matter.
        connection().socket().set_option(tcp::no_delay(true), ignored);
        // The second value sets no limit for silence, and the third turns off pings: a quiet line
        // stays open.
        socket_.set_option({handshakeTime, websocket::stream_base::none(), false});
        socket_.read_message_max(largestMessage);
        socket_.async_handshake(address_.server, address_.path, step([this] {
                                    report(Report::Kind::Opened);
                                    // A server may be the first to speak.
                                    awaitAnswer(std::move(pending_));
                                    read();
                                }));
    }

    void awaitAnswer(std::unique_ptr<Background::Pending> awaited) {
        if (ended_) return;
        // Setting a new time cancels the earlier wait, whose handler goes and takes its Pending
        // along. So only the latest message is waited for, for 250 milliseconds from when it was
        // queued.
        answerTimer_.expires_after(answerTime);
        answerTimer_.async_wait([self = shared_from_this(), awaited = std::move(awaited)](ErrorCode) {});
    }

    void read() {
        socket_.async_read(incoming_, step([this](size_t) {
                               // Reported before the timer is cancelled, so that the Pending lasts
                               // until the message has been handed over.
                               report(Report::Kind::Message, beast::buffers_to_string(incoming_.data()));
                               // The buffer appends, so without this the next message would begin
                               // with this one.
                               incoming_.clear();
                               answerTimer_.cancel();
                               read();
                           }));
    }

    void write() {
        // The buffer only refers to the text, which must stay in place until the handler runs.
        // Adding to the end of a deque doesn't move it.
        socket_.async_write(asio::buffer(outgoing_.front()),
                            [self = shared_from_this(), this](ErrorCode error, size_t) {
                                // The read notices a broken line, too, and reports it.
                                if (error) return connection().close();
                                outgoing_.pop_front();
                                if (!outgoing_.empty())
                                    write();
                                else if (closing_)
                                    sayGoodbye();
                            });
    }

    void sayGoodbye() {
        // The read that is under way hears the server's answer.
        socket_.async_close(websocket::close_code::normal, [self = shared_from_this()](ErrorCode) {});
    }

    // Reached from a failed step or a finished read, but not from `write`, so that the end is
    // reported once.
    void end(ErrorCode error) {
        ended_ = true;
        patience_.cancel();
        connection().close();
        // An end that either side asked for has no text, and `hear` then calls no error handler.
        bool inOrder = closing_ || error == websocket::error::closed;
        report(Report::Kind::Closed, inOrder ? "" : error.message());
        answerTimer_.cancel();
        pending_.reset();
    }

    tcp::resolver resolver_;
    websocket::stream<Stream> socket_;
    beast::flat_buffer incoming_;
    std::deque<std::string> outgoing_;
    // Once set it stays set: later calls of `close` only exchange the Pending.
    bool closing_ = false;
    bool ended_ = false;
    asio::steady_timer patience_{network().context};
    asio::steady_timer answerTimer_{network().context};
    // Made together with the line, so the opening counts as under way before the network thread
    // has begun it.
    std::unique_ptr<Background::Pending> pending_ = std::make_unique<Background::Pending>();
};

RefPtr<WebSocket> WebSocket::create() { return make<WebSocket>(); }
WebSocket::WebSocket() = default;
WebSocket::~WebSocket() = default;

void WebSocket::aboutToBeDestroyed() { hangUp(); }

void WebSocket::hangUp() {
    if (!line_) return;
    // First of all: whatever the line still reports finds no entry and is dropped, so no handler
    // is called after hanging up. The line itself lives on until its last messages are out.
    Line::heard().erase(line_.get());
    line_->close();
    line_ = nullptr;
    state_ = State::Closed;
}

void WebSocket::open(std::string_view text) {
    hangUp();
    Address address = parse(text);
    if (address.secure)
        line_ = std::make_shared<LineOver<SecureStream>>(address, network().context, network().certificates);
    else
        line_ = std::make_shared<LineOver<PlainStream>>(address, network().context);
    // Entered before anything can be reported, or the first report would find nobody.
    Line::heard()[line_.get()] = this;
    state_ = State::Connecting;
    // Even a wrong address is reported by way of the Director, so the handlers run after `open`
    // has returned and not within it.
    if (address.host.empty())
        line_->report(Report::Kind::Closed, "this is no address of a WebSocket");
    else
        line_->open();
}

void WebSocket::send(std::string_view text) {
    // In any other state the text is dropped, not kept for later.
    if (state_ == State::Open) line_->send(std::string(text));
}

void WebSocket::close() {
    if (state_ != State::Open) return;
    // Messages that still arrive are ignored from now on; `onClose` follows when the line has
    // ended.
    state_ = State::Closing;
    line_->close(std::make_unique<Background::Pending>());
}

void WebSocket::hear(const Report& report) {
    switch (report.kind) {
        case Report::Kind::Opened:
            // Set before the handler is called, so that it can send at once.
            state_ = State::Open;
            return onOpen();
        case Report::Kind::Message:
            if (state_ == State::Open) onMessage(report.text);
            return;
        case Report::Kind::Closed:
            break;
    }
    // Holding the old line keeps its address taken, so the comparison below can't mistake a new
    // line for it.
    auto ended = line_;
    state_ = State::Closed;
    if (!report.text.empty()) onError(report.text);
    // The error's handler may have opened another line.
    if (line_ != ended) return;
    // Lets go of the line before the handler runs, which may then open another.
    hangUp();
    onClose();
}
