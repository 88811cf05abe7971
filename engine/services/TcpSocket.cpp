/*
 * Connects to a host over TCP without ever making the caller wait. A worker looks up the
 * addresses, and from then on the connection advances only when somebody calls `state`, `send` or
 * `receive`, trying one address after another until one answers. The search is shared with the
 * worker, so closing or connecting anew needn't wait for a lookup that is still running.
 */
#include "engine/services/TcpSocket.h"

#include "engine/base/Background.h"

#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <utility>

/// The addresses of a host, which a worker looks up.
struct TcpSocket::Search {
    // Whoever lets go last, the socket or the worker, frees the list.
    ~Search() {
        if (found) freeaddrinfo(found);
    }

    std::atomic<bool> ready = false;
    addrinfo* found = nullptr;
    addrinfo* next = nullptr;
};

TcpSocket::TcpSocket() = default;
TcpSocket::~TcpSocket() { close(); }

void TcpSocket::connect(std::string_view host, uint16_t port) {
    close();
    state_ = State::Connecting;
    search_ = std::make_shared<Search>();
    Background::run(
        [search = search_, name = std::string(host), service = std::to_string(port),
         pending = std::make_shared<Background::Pending>()] {
            // The family stays unspecified, so both IPv4 and IPv6 addresses are found.
            addrinfo wanted{};
            wanted.ai_socktype = SOCK_STREAM;
            if (getaddrinfo(name.c_str(), service.c_str(), &wanted, &search->found) != 0) search->found = nullptr;
            search->next = search->found;
            // Set last: `state` reads the list only after seeing this, and the worker doesn't
            // touch it afterwards.
            search->ready = true;
        },
        nullptr);
}

void TcpSocket::tryNextAddress() {
    if (socket_ >= 0) ::close(std::exchange(socket_, -1));
    while (addrinfo* address = search_->next) {
        // Moves on before trying, so that a failing address isn't tried again.
        search_->next = address->ai_next;
        socket_ = socket(address->ai_family, address->ai_socktype | SOCK_NONBLOCK | SOCK_CLOEXEC, address->ai_protocol);
        if (socket_ < 0) continue;
        // A socket that doesn't block usually answers EINPROGRESS; the outcome shows later in
        // `state`.
        if (::connect(socket_, address->ai_addr, address->ai_addrlen) == 0 || errno == EINPROGRESS) return;
        ::close(std::exchange(socket_, -1));
    }
    // No address is left, or the lookup found none.
    close();
}

TcpSocket::State TcpSocket::state() {
    if (state_ != State::Connecting || !search_->ready) return state_;
    if (socket_ < 0) tryNextAddress();
    if (socket_ < 0) return state_;

    pollfd waiting{socket_, POLLOUT, 0};
    if (poll(&waiting, 1, 0) <= 0) return state_;
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(socket_, SOL_SOCKET, SO_ERROR, &error, &size);
    // Being writable means only that the attempt is over. If the first of two addresses refuses,
    // the second is begun here and the state stays Connecting; after the last one it is Closed.
    if (error) {
        tryNextAddress();
    } else {
        state_ = State::Open;
        search_ = nullptr;
    }
    return state_;
}

int TcpSocket::send(std::string_view bytes) {
    if (state() == State::Connecting) return 0;
    if (state_ == State::Closed) return -1;
    ssize_t count = ::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    // May be fewer than were given; the caller keeps the rest and sends it again.
    if (count >= 0) return static_cast<int>(count);
    if (errno == EAGAIN || errno == EINTR) return 0;
    close();
    return -1;
}

std::string TcpSocket::receive() {
    std::string bytes;
    if (state() != State::Open) return bytes;
    bytes.resize(64 << 10);
    ssize_t count = recv(socket_, bytes.data(), bytes.size(), 0);
    bool broken = count == 0 || (count < 0 && errno != EAGAIN && errno != EINTR);
    if (broken) close();
    // A failed read counts -1, which becomes an empty text.
    bytes.resize(std::max<ssize_t>(count, 0));
    return bytes;
}

void TcpSocket::close() {
    if (socket_ >= 0) ::close(std::exchange(socket_, -1));
    search_ = nullptr;
    state_ = State::Closed;
}
