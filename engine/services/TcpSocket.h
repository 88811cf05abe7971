#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// A plain connection that never blocks.
class TcpSocket {
public:
    enum class State : uint8_t { Closed, Connecting, Open };

    TcpSocket() = default;
    ~TcpSocket();
    TcpSocket(const TcpSocket&) = delete;
    TcpSocket& operator=(const TcpSocket&) = delete;

    bool connect(std::string_view host, uint16_t port);
    /// Looks whether the connection stands by now.
    State state();
    /// How many bytes were taken; -1 when the connection has failed.
    int send(std::string_view bytes);
    /// What has arrived, "" when nothing has.
    std::string receive();
    void close();

private:
    int socket_ = -1;
    State state_ = State::Closed;
};
