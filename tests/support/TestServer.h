#pragma once

#include "localserver/WebServer.h"

/// A web server for one test, also a secure one.
class TestServer : public WebServer {
public:
    /// A secure server shows a certificate that only its own test program trusts, after `trustSecureServers`. A false
    /// one shows another.
    enum class Kind : uint8_t { Open, Secure, FalselySecure };

    explicit TestServer(Kind kind = Kind::Open);

    /// Call it before the first secure connection of the program.
    static void trustSecureServers();
};

/// A port of this machine at which nobody listens, until a `WebServer(port)` does. Nobody else can take it meanwhile.
class ClosedPort {
public:
    ClosedPort();
    /// From now on calls are lost, as in a network that has fallen silent. A server has to wait for the end of this.
    void fallSilent();
    ~ClosedPort();
    ClosedPort(const ClosedPort&) = delete;
    ClosedPort& operator=(const ClosedPort&) = delete;

    operator uint16_t() const { return port_; }
    std::string address(std::string_view path = "/") const;

private:
    int socket_;
    int caller_ = -1;
    uint16_t port_ = 0;
};
