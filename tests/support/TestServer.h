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
