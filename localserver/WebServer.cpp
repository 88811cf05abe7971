/*
 * Serves HTTP, HTTPS and WebSocket clients on the loopback address, with faults on demand. One
 * thread accepts connections and gives each a thread of its own, which reads a request, records
 * it, looks for a trouble and then runs the function set for the path, or answers 404; a plain
 * function takes the connection before any of this. One mutex guards settings, records and the
 * list of connections, and functions are copied out under it but run without it. To end, the
 * destructor sets `ending`, wakes whoever is blocked, and joins the accepting thread before the
 * others.
 */
#include "localserver/WebServer.h"

#define BOOST_ERROR_CODE_HEADER_ONLY
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <fnmatch.h>
#include <poll.h>
#include <sys/socket.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <list>
#include <mutex>
#include <thread>

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using tcp = asio::ip::tcp;
using ErrorCode = beast::error_code;
using Trouble = WebServer::Trouble;

/// One client and the thread that serves it.
struct Connection {
    // Each connection has its own context, so what is queued on it runs only in the thread that
    // serves this client. The socket is built from it and must stay below it.
    asio::io_context context;
    tcp::socket socket{context};
    std::thread thread;
    // Set under the server's mutex, as the last thing its thread does.
    bool isOver = false;
};

using Wait = std::function<bool(float)>;

template <class Stream>
class LineOver : public WebServer::Line {
public:
    LineOver(Stream& stream, Wait wait) : stream_(stream), wait_(std::move(wait)) {}

    bool send(std::string_view bytes) override {
        ErrorCode error;
        asio::write(stream_, asio::buffer(bytes), error);
        return !error;
    }
    std::string receive() override {
        // Up to 64 KiB at once. A failed read leaves a size of 0, so the empty string is the sign
        // that the client has gone.
        std::string bytes(64 << 10, '\0');
        ErrorCode error;
        bytes.resize(stream_.read_some(asio::buffer(bytes), error));
        return bytes;
    }
    bool wait(float seconds) override { return wait_(seconds); }

private:
    Stream& stream_;
    Wait wait_;
};

/// Everything that reads or writes runs inside `receive`, `send` and `close`, so the thread that serves the client is
/// the only one at its socket.
template <class Stream>
class ChatOver : public WebServer::Chat {
public:
    ChatOver(Stream& stream, asio::io_context& context, Wait wait)
        : socket_(stream), context_(context), wait_(std::move(wait)) {}

    // The request has already been read off the stream, so the handshake must be given it and
    // can't wait for another.
    bool accept(const http::request<http::string_body>& request) {
        ErrorCode error;
        socket_.accept(request, error);
        return !error;
    }

    // Returns only when the queue is empty, so texts posted by others before this one have gone
    // out too.
    bool send(std::string_view text) override {
        add(std::string(text));
        return flush();
    }

    // At most one read is under way at a time, as Beast demands. It may go on while `send` runs
    // the context; a message that comes in then is kept in `received_` for the next call, which
    // starts no new read.
    std::optional<std::string> receive() override {
        if (!received_ && !isReading_ && !isBroken_) {
            isReading_ = true;
            socket_.async_read(buffer_, [this](ErrorCode error, size_t) {
                isReading_ = false;
                isBroken_ = isBroken_ || error;
                if (!error) received_ = beast::buffers_to_string(buffer_.data());
                // A read appends to the buffer, so without this the next message would begin with
                // the old one.
                buffer_.clear();
            });
        }
        runWhile([this] { return !received_ && !isBroken_; });
        return std::exchange(received_, std::nullopt);
    }

    // Called from other threads, so it touches no member but the context, which takes work from
    // any thread; `add` then runs in the serving thread. The chat must still exist: it lives only
    // until the function that got it returns.
    void post(std::string text) override {
        asio::post(context_, [this, text = std::move(text)]() mutable { add(std::move(text)); });
    }

    // Queued texts go out before the goodbye. On a broken line there is nobody to say it to.
    void close() override {
        if (!flush()) return;
        ErrorCode ignored;
        socket_.close(websocket::close_code::normal, ignored);
    }

    bool wait(float seconds) override { return wait_(seconds); }

private:
    template <class Condition>
    void runWhile(Condition condition) {
        while (condition()) {
            // A context that has run out of work stays stopped, and `run_one` would then return at
            // once without doing anything.
            context_.restart();
            context_.run_one();
        }
    }

    // A single entry means that no write is under way. With more, the handler of the running write
    // takes the next one, so two writes never overlap and the order is kept.
    void add(std::string text) {
        unsent_.push_back(std::move(text));
        if (unsent_.size() == 1) writeNext();
    }

    void writeNext() {
        // The buffer only points at the text, so it must stay at the front of the queue until the
        // handler runs. Adding at the end of a deque doesn't move it.
        socket_.async_write(asio::buffer(unsent_.front()), [this](ErrorCode error, size_t) {
            unsent_.pop_front();
            isBroken_ = isBroken_ || error;
            // Emptying the queue lets `flush` come to its end on a broken line.
            if (isBroken_) return unsent_.clear();
            if (!unsent_.empty()) writeNext();
        });
    }

    bool flush() {
        runWhile([this] { return !unsent_.empty(); });
        return !isBroken_;
    }

    websocket::stream<Stream&> socket_;
    asio::io_context& context_;
    Wait wait_;
    beast::flat_buffer buffer_;
    std::deque<std::string> unsent_;
    std::optional<std::string> received_;
    bool isReading_ = false;
    bool isBroken_ = false;
};

// `resource_*.zip` fits `/packs/resource_1.zip` by its last part, `resource_1.zip`. Without flags
// a star also runs over slashes, so `*` fits every path.
bool matches(const std::string& pattern, const std::string& path) {
    std::string last = path.substr(path.rfind('/') + 1);
    return fnmatch(pattern.c_str(), path.c_str(), 0) == 0 || fnmatch(pattern.c_str(), last.c_str(), 0) == 0;
}

/// The client then learns of an error, not of a good end.
void hangUpRudely(tcp::socket& socket) {
    // Lingering for 0 seconds makes the later close reset the connection instead of ending it in
    // order. Nothing is closed here yet.
    ErrorCode ignored;
    socket.set_option(asio::socket_base::linger(true, 0), ignored);
}

bool hasHungUp(int socket) {
    // Asks without waiting and reads nothing, so bytes that the client has sent stay for whoever
    // reads next.
    pollfd line{socket, POLLRDHUP, 0};
    return poll(&line, 1, 0) != 0;
}

int64_t realMicroseconds() {
    return std::chrono::steady_clock::now().time_since_epoch() / std::chrono::microseconds(1);
}

/// For a client that has the beginning already and asks only for the rest.
void leaveOutWhatIsThere(const WebServer::Request& request, WebServer::Reply& reply) {
    constexpr std::string_view unit = "bytes=";
    auto range = request.headers.find("range");
    if (reply.status != 200 || range == request.headers.end() || !range->second.starts_with(unit)) return;
    const size_t size = reply.body.size();
    const size_t first = std::strtoull(range->second.c_str() + unit.size(), nullptr, 10);
    const bool hasRest = first < size;
    reply.status = hasRest ? 206 : 416;
    reply.body.erase(0, first);
    std::string which = hasRest ? std::to_string(first) + '-' + std::to_string(size - 1) : "*";
    reply.headers.push_back("Content-Range: bytes " + which + '/' + std::to_string(size));
}

std::string withoutQuery(const std::string& path) { return path.substr(0, path.find('?')); }

}  // namespace

struct WebServer::State {
    // The acceptor binds and listens while the members are built, so a taken port throws here,
    // before any thread exists. An empty certificate means plain HTTP.
    State(uint16_t port, const Identity& identity)
        : isSecure(!identity.certificate.empty()), listening(context, {asio::ip::make_address("127.0.0.1"), port}) {
        if (!isSecure) return;
        secrets.use_certificate(asio::buffer(identity.certificate), asio::ssl::context::pem);
        secrets.use_private_key(asio::buffer(identity.key), asio::ssl::context::pem);
    }

    void accept();
    void talk(Connection& connection);
    template <class Stream>
    void serve(Stream& stream, Connection& connection);
    template <class Stream>
    bool serveNext(Stream& stream, Connection& connection, beast::flat_buffer& buffer);
    template <class Stream>
    bool answerNext(Stream& stream, const http::request<http::string_body>& message, const Request& request,
                    const std::optional<Trouble>& trouble);

    std::optional<Trouble> troubleFor(const std::string& path);
    /// False when the client has gone or the server is to end meanwhile.
    bool holdBack(tcp::socket& socket, const Trouble& trouble);
    // True when the time has passed, false as soon as the server ends. It runs in real time,
    // unlike `holdBack`, which goes by `clock`.
    bool wait(float seconds) {
        std::unique_lock lock(mutex);
        return !stopped.wait_for(lock, std::chrono::duration<float>(seconds), [this] { return ending; });
    }

    // Returns a copy, so the function runs without the lock and may be replaced meanwhile. The
    // exact path without its query wins over `*`; an empty function means that there is neither.
    template <class Handlers>
    auto handlerFor(const Handlers& handlers, const std::string& path) {
        std::lock_guard lock(mutex);
        auto found = handlers.find(withoutQuery(path));
        if (found == handlers.end()) found = handlers.find("*");
        return found == handlers.end() ? typename Handlers::mapped_type() : found->second;
    }

    const bool isSecure;
    asio::io_context context;
    asio::ssl::context secrets{asio::ssl::context::tls_server};
    tcp::acceptor listening;

    mutable std::mutex mutex;
    std::condition_variable stopped;
    bool ending = false;
    std::map<std::string, std::function<Reply(const Request&)>> answers;
    std::map<std::string, std::function<void(const Request&, Line&)>> misbehaviours;
    std::map<std::string, std::function<void(Chat&)>> chats;
    std::function<void(Line&)> plain;
    // The newest stands in front and is found first.
    std::deque<std::pair<std::string, Trouble>> troubles;
    std::function<int64_t()> clock = realMicroseconds;
    std::map<int, int64_t> heldUntil;  // by socket
    std::vector<Request> requests;
    int accepted = 0;

    // A list, because the threads hold references to its elements, and these stay valid when
    // others come, go or are spliced.
    std::list<Connection> connections;
    std::thread accepting;
};

// ---- Connections

void WebServer::State::accept() {
    while (true) {
        // The connection gets its place in memory before the client comes; splicing it later moves
        // the node, not the object.
        std::list<Connection> next(1);
        ErrorCode error;
        listening.accept(next.front().socket, error);

        // Declared before the lock, so these are destroyed after the mutex is free again.
        std::list<Connection> finished;
        std::lock_guard lock(mutex);
        // A client accepted just as the server ends is dropped here with `next`, without a thread.
        if (ending) return;
        for (auto each = connections.begin(); each != connections.end();) {
            // Steps on before the splice, which would carry the iterator over into the other list.
            auto connection = each++;
            if (connection->isOver) finished.splice(finished.end(), connections, connection);
        }
        // Joining under the lock can't block for good: a thread sets `isOver` while it holds the
        // mutex, so once that is seen here, it has let go and needs it no more.
        for (Connection& connection : finished) connection.thread.join();
        if (error) continue;
        ++accepted;
        connections.splice(connections.end(), next);
        Connection& connection = connections.back();
        connection.thread = std::thread([this, &connection] { talk(connection); });
    }
}

void WebServer::State::talk(Connection& connection) {
    tcp::socket& socket = connection.socket;
    ErrorCode error;
    // Small pieces go out at once instead of being gathered.
    socket.set_option(tcp::no_delay(true), error);
    if (!isSecure) {
        serve(socket, connection);
    } else {
        asio::ssl::stream<tcp::socket&> secure(socket, secrets);
        secure.handshake(asio::ssl::stream_base::server, error);
        if (!error) serve(secure, connection);
    }
    // Closing and marking belong together under the lock. Otherwise the destructor could shut down
    // a handle that is closed already and perhaps given to another socket.
    std::lock_guard lock(mutex);
    socket.close(error);
    connection.isOver = true;
}

template <class Stream>
void WebServer::State::serve(Stream& stream, Connection& connection) {
    std::function<void(Line&)> function;
    {
        std::lock_guard lock(mutex);
        function = plain;
    }
    if (function) {
        LineOver<Stream> line(stream, [this](float seconds) { return wait(seconds); });
        return function(line);
    }
    // Kept from request to request, since one read may already bring the beginning of the next.
    beast::flat_buffer buffer;
    while (serveNext(stream, connection, buffer)) continue;
}

// ---- Requests

/// Answers one request. False when the line is to be cut.
template <class Stream>
bool WebServer::State::serveNext(Stream& stream, Connection& connection, beast::flat_buffer& buffer) {
    http::request_parser<http::string_body> parser;
    // Bodies may have up to 1 GiB; Beast's own limit for requests is far lower.
    parser.body_limit(1u << 30);
    ErrorCode error;
    http::read(stream, buffer, parser, error);
    if (error) return false;

    const auto& message = parser.get();
    Request request{std::string(message.method_string()), std::string(message.target()), {}, message.body()};
    for (const auto& field : message) {
        std::string name(field.name_string());
        // Names are compared in small letters later, as with `range`. Of a header that comes
        // twice, the last value stays.
        std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
        request.headers[name] = std::string(field.value());
    }
    {
        // Recorded before any trouble, so requests that are refused or never answered count in
        // `timesAsked` too.
        std::lock_guard lock(mutex);
        requests.push_back(request);
    }
    auto waiting = [this](float seconds) { return wait(seconds); };
    LineOver<Stream> line(stream, waiting);

    // Asked just once for each request, because asking uses up one of its `times`.
    std::optional<Trouble> trouble = troubleFor(request.path);
    if (trouble) {
        switch (trouble->kind) {
            case Trouble::Kind::Refuse:
                hangUpRudely(connection.socket);
                return false;
            case Trouble::Kind::Close:
                return false;
            case Trouble::Kind::Silence:
            case Trouble::Kind::Delay:
                if (!holdBack(connection.socket, *trouble)) return false;
                break;
            // Status, cut and garble concern the answer itself and are left to `answerNext`, so
            // they have no effect on misbehaving functions and chats.
            default:
                break;
        }
    }
    if (auto misbehave = handlerFor(misbehaviours, request.path)) {
        misbehave(request, line);
        return false;
    }
    if (websocket::is_upgrade(message)) {
        auto talk = handlerFor(chats, request.path);
        ChatOver<Stream> chat(stream, connection.context, waiting);
        // An upgrade for a path without a chat is cut off without an answer.
        if (talk && chat.accept(message)) talk(chat);
        return false;
    }
    return answerNext(stream, message, request, trouble);
}

template <class Stream>
bool WebServer::State::answerNext(Stream& stream, const http::request<http::string_body>& message,
                                  const Request& request, const std::optional<Trouble>& trouble) {
    auto has = [&](Trouble::Kind kind) { return trouble && trouble->kind == kind; };
    Reply reply{404, "not here", {}, 0};
    // The path's function isn't called then, so whatever it would change stays unchanged.
    if (has(Trouble::Kind::Status))
        reply = {static_cast<int>(trouble->amount), "", {}, 0};
    else if (auto work = handlerFor(answers, request.path))
        reply = work(request);
    if (reply.delay > 0 && !wait(reply.delay)) return false;
    // Flips bits in every byte, so none keeps its value while the length stays the same.
    if (has(Trouble::Kind::Garble))
        for (char& byte : reply.body) byte = static_cast<char>(byte ^ 0x5A);
    leaveOutWhatIsThere(request, reply);

    http::response<http::string_body> response(static_cast<http::status>(reply.status), message.version(),
                                               std::move(reply.body));
    for (const std::string& header : reply.headers) {
        // In `Content-Range: bytes 4-9/10` the colon is at 13, and the value begins at 15, behind
        // the space.
        size_t colon = header.find(':');
        response.insert(header.substr(0, colon), header.substr(header.find_first_not_of(' ', colon + 1)));
    }
    response.keep_alive(message.keep_alive());
    // Sets the length from the full body. A cut answer still promises all of it, which is how the
    // client can tell that something is missing.
    response.prepare_payload();

    ErrorCode error;
    if (has(Trouble::Kind::CutShort)) {
        const size_t size = response.body().size();
        // An amount of 2 sends 2,000,000 bytes, or the whole body if that is smaller. Without an
        // amount it is half: 5 bytes of 10.
        const size_t sent = trouble->amount > 0 ? std::min(size, static_cast<size_t>(trouble->amount * 1e6)) : size / 2;
        http::response_serializer<http::string_body> head(response);
        http::write_header(stream, head, error);
        if (!error) asio::write(stream, asio::buffer(response.body(), sent), error);
        return false;
    }
    http::write(stream, response, error);
    return !error && response.keep_alive();
}

// Takes the first trouble that fits and counts it down: with `times` 2 it serves two requests and
// is then erased. 0 is never counted and stays until `endTroubles`.
std::optional<Trouble> WebServer::State::troubleFor(const std::string& path) {
    std::lock_guard lock(mutex);
    std::string plainPath = withoutQuery(path);
    auto found = std::ranges::find_if(troubles, [&](const auto& each) { return matches(each.first, plainPath); });
    if (found == troubles.end()) return std::nullopt;
    // Copied first, since erasing destroys the original.
    Trouble trouble = found->second;
    if (found->second.times > 0 && --found->second.times == 0) troubles.erase(found);
    return trouble;
}

// Keeps the client waiting until the clock reaches the end, it hangs up or the server ends. The
// mutex is free during each short wait, so others can go on meanwhile.
bool WebServer::State::holdBack(tcp::socket& socket, const Trouble& trouble) {
    const int handle = socket.native_handle();
    std::unique_lock lock(mutex);
    const int64_t end =
        trouble.kind == Trouble::Kind::Silence ? INT64_MAX : clock() + static_cast<int64_t>(trouble.amount * 1e6);
    heldUntil[handle] = end;
    // The end is looked up anew each time because `endTroubles` may change it. Waiting in steps of
    // 5 ms is needed, as neither a clock that jumps nor a client that leaves wakes anyone.
    while (clock() < heldUntil[handle] && !ending && !hasHungUp(handle))
        stopped.wait_for(lock, std::chrono::milliseconds(5));
    heldUntil.erase(handle);
    // Compares with the first `end`, not the changed one: a silence that `endTroubles` has lifted
    // still gives false, so that line is cut rather than answered late.
    return clock() >= end && !ending;
}

// ---- The server

WebServer::WebServer(uint16_t port, const Identity& identity) : state_(std::make_unique<State>(port, identity)) {
    // Started only when the state is complete, since the thread uses it at once.
    state_->accepting = std::thread([state = state_.get()] { state->accept(); });
}

// The order matters. Shutting the sockets down wakes threads that block in accept or read, and the
// notice wakes those that sleep. The accepting thread is joined first because it alone changes the
// list, which can then be walked without the lock. The lock must be free by then, as each serving
// thread takes it once more at its end.
WebServer::~WebServer() {
    {
        std::lock_guard lock(state_->mutex);
        state_->ending = true;
        // First, so that nobody who is sent away finds the door still open.
        ::shutdown(state_->listening.native_handle(), SHUT_RDWR);
        for (Connection& connection : state_->connections)
            if (!connection.isOver) ::shutdown(connection.socket.native_handle(), SHUT_RDWR);
    }
    state_->stopped.notify_all();
    state_->accepting.join();
    for (Connection& connection : state_->connections) connection.thread.join();
}

// Asks the socket, since a server made with port 0 learns its number only from the system.
uint16_t WebServer::port() const { return state_->listening.local_endpoint().port(); }

std::string WebServer::address(std::string_view path) const {
    const char* scheme = state_->isSecure ? "https" : "http";
    return std::string(scheme) + "://127.0.0.1:" + std::to_string(port()) + std::string(path);
}

std::string WebServer::chatAddress(std::string_view path) const { return "ws" + address(path).substr(4); }

void WebServer::reply(std::string_view path, Reply reply) {
    // Each request gets its own copy, which may then be garbled or shortened without harm to the
    // next.
    answer(path, [reply = std::move(reply)](const Request&) { return reply; });
}

// Replaces an earlier function for the same path. The path must have no query, because requests
// are looked up without theirs.
void WebServer::answer(std::string_view path, std::function<Reply(const Request&)> answer) {
    std::lock_guard lock(state_->mutex);
    state_->answers[std::string(path)] = std::move(answer);
}

void WebServer::misbehave(std::string_view path, std::function<void(const Request&, Line&)> function) {
    std::lock_guard lock(state_->mutex);
    state_->misbehaviours[std::string(path)] = std::move(function);
}

void WebServer::chat(std::string_view path, std::function<void(Chat&)> function) {
    std::lock_guard lock(state_->mutex);
    state_->chats[std::string(path)] = std::move(function);
}

void WebServer::plain(std::function<void(Line&)> function) {
    std::lock_guard lock(state_->mutex);
    state_->plain = std::move(function);
}

void WebServer::disturb(std::string_view where, const Trouble& trouble) {
    std::lock_guard lock(state_->mutex);
    state_->troubles.emplace_front(where, trouble);
}

// The clock is called with the mutex held, so it must not call this server back, or it would wait
// for itself.
void WebServer::setClock(std::function<int64_t()> clock) {
    std::lock_guard lock(state_->mutex);
    state_->clock = std::move(clock);
}

int WebServer::heldBack() const {
    std::lock_guard lock(state_->mutex);
    return static_cast<int>(std::ranges::count_if(state_->heldUntil, [this](const auto& held) {
        // An entry can outlive its wait by a few milliseconds, until its thread looks again, so
        // time and line are checked here too.
        return state_->clock() < held.second && !hasHungUp(held.first);
    }));
}

int WebServer::timesAsked(std::string_view where) const {
    std::lock_guard lock(state_->mutex);
    return static_cast<int>(std::ranges::count_if(state_->requests, [&](const Request& request) {
        return matches(std::string(where), withoutQuery(request.path));
    }));
}

void WebServer::endTroubles() {
    std::lock_guard lock(state_->mutex);
    state_->troubles.clear();
    // Only silences are lifted, as they would have no end; a delay that has begun runs out by
    // itself.
    for (auto& [socket, end] : state_->heldUntil)
        if (end == INT64_MAX) end = 0;
}

std::vector<WebServer::Request> WebServer::requests() const {
    std::lock_guard lock(state_->mutex);
    return state_->requests;
}

// Counts every connection ever accepted, also those that are over. Several requests on one kept
// line count once.
int WebServer::connections() const {
    std::lock_guard lock(state_->mutex);
    return state_->accepted;
}
