#pragma once

#include <memory>
#include <string>
#include <string_view>

class TcpSocket;

/// The line to a room for battles in real time. No server offers one yet, so the game never opens it: while there is no
/// connection, everything here does nothing.
class CTcpClient {
public:
    static CTcpClient* getInstance();
    ~CTcpClient();

    void SetIpAddres(std::string_view address) { address_ = address; }
    /// Talks over a connection that stands.
    void use(std::unique_ptr<TcpSocket> socket, int sessionId);
    bool isConnected() const { return socket_ != nullptr; }
    void TcpClose();

    void sendKeepAlive();
    /// With the server's packed record of the opponent.
    void sendMakeRoom(std::string_view matchRecord);
    void sendHeroMove(int a, int b, int c);
    void sendHeroSkill(int skill);
    void sendSummonUnit(int unit);
    /// A payload that doesn't fit a frame is not sent.
    void sendPacket(int opcode, std::string_view payload);

    /// Takes the frames that have arrived whole, and answers how many; the game knows none of them. The other side
    /// never speaks first. A length that no frame can have closes the connection.
    int recvPacket();

private:
    template <class>
    friend class Singleton;
    CTcpClient();

    void flush();

    std::string address_;
    std::unique_ptr<TcpSocket> socket_;
    int sessionId_ = -1;
    bool hasSpoken_ = false;
    std::string unsent_;
    std::string received_;
};
