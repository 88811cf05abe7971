#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A server on the loopback address that answers as a test tells it, or misbehaves.
///
///     TestServer server;
///     server.reply("/list.json", {.body = "{}"});
///     auto request = HttpRequest::create(HttpRequest::Method::Get, server.address("/list.json"));
///
/// The functions given to it run on threads of the server, so they must not touch the engine. The path "*" stands for
/// all that have no answer of their own; without it they get the status 404.
class TestServer {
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
        float delay = 0;                   // in seconds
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

    /// One client's WebSocket.
    class Chat {
    public:
        virtual ~Chat() = default;
        virtual bool send(std::string_view text) = 0;
        /// Waits for the next message; none once the client has closed or gone.
        virtual std::optional<std::string> receive() = 0;
        /// Says goodbye. Returning from the function without it cuts the line.
        virtual void close() = 0;
        virtual bool wait(float seconds) = 0;
    };

    /// A secure server shows a certificate that only its own test program trusts, after `trustSecureServers`. A false
    /// one shows another.
    enum class Kind : uint8_t { Open, Secure, FalselySecure };

    explicit TestServer(Kind kind = Kind::Open);
    ~TestServer();

    uint16_t port() const;
    /// "http://127.0.0.1:40123/path", or "https://".
    std::string address(std::string_view path = "/") const;
    /// The same for a WebSocket.
    std::string chatAddress(std::string_view path = "/") const;

    void reply(std::string_view path, Reply reply);
    void answer(std::string_view path, std::function<Reply(const Request&)> answer);
    /// Whatever the function does after the request has been read. The line is cut when it returns.
    void misbehave(std::string_view path, std::function<void(const Request&, Line&)> function);
    void chat(std::string_view path, std::function<void(Chat&)> function);
    /// Takes every connection as it is, without reading a request.
    void plain(std::function<void(Line&)> function);

    /// What has come so far.
    std::vector<Request> requests() const;
    int connections() const;

    /// Call it before the first secure connection of the program.
    static void trustSecureServers();

private:
    struct State;
    std::unique_ptr<State> state_;
};
