#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A web server on the loopback address that answers as it is told, or misbehaves.
///
///     WebServer server;
///     server.reply("/list.json", {.body = "{}"});
///     server.disturb("list.json", {.kind = WebServer::Trouble::Kind::Delay, .amount = 2});
///
/// The functions given to it run on its own threads, several at once, so they must not touch the engine. The path "*"
/// stands for all that have no answer of their own; without it they get the status 404.
class WebServer {
public:
    struct Request {
        std::string method;
        std::string path;                            // with everything behind the question mark
        std::map<std::string, std::string> headers;  // their names in small letters
        std::string body;
    };
    struct Reply {
        int status = 200;
        std::string body = {};
        std::vector<std::string> headers = {};  // "Name: value"
        float delay = 0;                        // in seconds
    };

    /// One client's connection, byte by byte, for what no proper server does.
    class Line {
    public:
        virtual ~Line() = default;
        /// False once the client has gone.
        virtual bool send(std::string_view bytes) = 0;
        /// Waits for the next bytes; "" once the client has gone.
        virtual std::string receive() = 0;
        /// False when the server is to end meanwhile.
        virtual bool wait(float seconds) = 0;
        /// Until the client goes or the server ends.
        void waitForEnd() {
            while (!receive().empty()) continue;
        }
    };

    /// One client's WebSocket. All but `post` belongs to the thread that serves it.
    class Chat {
    public:
        virtual ~Chat() = default;
        virtual bool send(std::string_view text) = 0;
        /// Waits for the next message, and sends meanwhile what others post; none once the client has closed or gone.
        virtual std::optional<std::string> receive() = 0;
        /// Sends a text from any thread, as soon as this one waits for a message.
        virtual void post(std::string text) = 0;
        /// Says goodbye. Returning from the function without it cuts the line.
        virtual void close() = 0;
        virtual bool wait(float seconds) = 0;
    };

    /// What makes a server secure, as PEM texts.
    struct Identity {
        std::string certificate;
        std::string key;
    };

    /// Port 0 is any free one. Throws when the port is taken.
    explicit WebServer(uint16_t port = 0, const Identity& identity = {});
    ~WebServer();

    uint16_t port() const;
    /// "http://127.0.0.1:40123/path", or "https://".
    std::string address(std::string_view path = "/") const;
    /// The same for a WebSocket.
    std::string chatAddress(std::string_view path = "/") const;

    /// A client that asks for the rest of a body gets only that.
    void reply(std::string_view path, Reply reply);
    void answer(std::string_view path, std::function<Reply(const Request&)> answer);
    /// Whatever the function does after the request has been read. The line is cut when it returns.
    void misbehave(std::string_view path, std::function<void(const Request&, Line&)> function);
    void chat(std::string_view path, std::function<void(Chat&)> function);
    /// Takes every connection as it is, without reading a request.
    void plain(std::function<void(Line&)> function);

    /// What can go wrong with an answer on its way.
    struct Trouble {
        enum class Kind : uint8_t {
            Refuse,    // hangs up as if nobody were there
            Close,     // hangs up in good order, without an answer
            Silence,   // never answers
            Delay,     // answers after so many seconds
            Status,    // answers nothing but this HTTP status
            CutShort,  // hangs up after half of the answer, or after so many megabytes of it
            Garble,    // sends as much as it should, but nonsense
        };
        Kind kind;
        float amount = 0;
        int times = 0;  // 0 is always
    };
    /// `where` is a path or the last part of one, with stars for what may differ: "resource_*.zip". What was told last
    /// comes first.
    void disturb(std::string_view where, const Trouble& trouble);
    void endTroubles();
    /// Delays then pass on this clock, in microseconds, and not in real time. Before the first request.
    void setClock(std::function<int64_t()> clock);
    /// How many clients wait for an answer that is delayed or never comes.
    int heldBack() const;

    /// What has come so far.
    std::vector<Request> requests() const;
    /// `where` as for `disturb`.
    int timesAsked(std::string_view where) const;
    int connections() const;

private:
    struct State;
    std::unique_ptr<State> state_;
};
