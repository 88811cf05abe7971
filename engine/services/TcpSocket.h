#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

/// A plain connection that never blocks.
class TcpSocket {
public:
    enum class State : uint8_t { Closed, Connecting, Open };

    TcpSocket();
    ~TcpSocket();
    TcpSocket(const TcpSocket&) = delete;
    TcpSocket& operator=(const TcpSocket&) = delete;

    /// In the background; an earlier connection is closed.
    void connect(std::string_view host, uint16_t port);
    /// Looks whether the connection stands by now.
    State state();
    /// How many bytes were taken; -1 when the connection has failed.
    int send(std::string_view bytes);
    /// What has arrived, "" when nothing has. Closes when the other side has closed.
    std::string receive();
    void close();

private:
    struct Search;

    void tryNextAddress();

    std::shared_ptr<Search> search_;
    int socket_ = -1;
    State state_ = State::Closed;
};
