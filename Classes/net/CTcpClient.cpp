/*
 * Frames messages for a socket and counts the frames that come back. Senders build a payload and
 * pass it to sendPacket, which puts a header before it and queues both; flush then sends what the
 * socket takes and keeps the rest. recvPacket must be called regularly, as it also sends
 * leftovers. Closing empties both buffers, so nothing carries over to another connection.
 */
#include "Classes/net/CTcpClient.h"

#include "Classes/common/Singleton.h"
#include "engine/base/Log.h"
#include "engine/data/Bytes.h"
#include "engine/services/TcpSocket.h"

namespace {

namespace Opcode {
enum : int { KeepAlive = 1, MakeRoom = 102, HeroMove = 102, HeroSkill = 103, SummonUnit = 104 };
}

constexpr size_t headerSize = 6;
constexpr size_t longestSentFrame = 2048;
constexpr size_t longestReceivedFrame = 8196;
constexpr size_t roomRecordSize = 143;

// Each int is cut to its low byte, so a 16-bit value is passed as v, v >> 8: 300 becomes 44, 1.
std::string bytes(std::initializer_list<int> values) { return {values.begin(), values.end()}; }

}  // namespace

CTcpClient* CTcpClient::getInstance() { return Singleton<CTcpClient>::get(); }

CTcpClient::CTcpClient() = default;
CTcpClient::~CTcpClient() = default;

void CTcpClient::use(std::unique_ptr<TcpSocket> socket, int sessionId) {
    // Must come first, for it also resets the session id and the buffers.
    TcpClose();
    socket_ = std::move(socket);
    sessionId_ = sessionId;
}

void CTcpClient::TcpClose() {
    if (socket_) logLine("socket close");
    socket_ = nullptr;
    sessionId_ = -1;
    hasSpoken_ = false;
    unsent_.clear();
    received_.clear();
}

void CTcpClient::sendKeepAlive() { sendPacket(Opcode::KeepAlive, ""); }
void CTcpClient::sendHeroMove(int a, int b, int c) { sendPacket(Opcode::HeroMove, bytes({a, b, c, c >> 8, 0, 0})); }
void CTcpClient::sendHeroSkill(int skill) { sendPacket(Opcode::HeroSkill, bytes({skill, 0})); }
void CTcpClient::sendSummonUnit(int unit) { sendPacket(Opcode::SummonUnit, bytes({unit, 0})); }

void CTcpClient::sendMakeRoom(std::string_view matchRecord) {
    // A longer record is cut to its first 143 bytes, a shorter one is not sent.
    if (matchRecord.size() >= roomRecordSize) sendPacket(Opcode::MakeRoom, matchRecord.substr(0, roomRecordSize));
}

void CTcpClient::sendPacket(int opcode, std::string_view payload) {
    // The limit includes the header, which leaves 2042 bytes for the payload.
    if (!socket_ || headerSize + payload.size() > longestSentFrame) return;
    auto length = static_cast<int>(headerSize + payload.size());
    unsent_ += bytes({opcode, 0, length, length >> 8, sessionId_, sessionId_ >> 8});
    unsent_ += payload;
    flush();
}

/// The socket may take only a part of a frame.
void CTcpClient::flush() {
    // Also guards against a null socket: bytes are queued only while there is one, and closing
    // drops them.
    if (unsent_.empty()) return;
    int sent = socket_->send(unsent_);
    if (sent < 0) return TcpClose();
    logLine("send %lu", sent);
    unsent_.erase(0, sent);
    hasSpoken_ = true;
}

int CTcpClient::recvPacket() {
    flush();
    // The flush above may have closed the connection. That resets this flag too, so the socket is
    // not used after it is gone.
    if (!hasSpoken_) return 0;
    received_ += socket_->receive();

    int frames = 0;
    bool makesSense = true;
    while (received_.size() >= headerSize) {
        ByteReader header(received_);
        header.skip(2);
        size_t length = header.read<uint16_t>();
        // The length includes the header. Without the lower bound, a length of 0 would remove
        // nothing and the loop would never end.
        makesSense = length >= headerSize && length <= longestReceivedFrame;
        // An incomplete frame stays buffered for the next call: of 20 bytes holding two frames of
        // 12, one is counted and 8 bytes wait.
        if (!makesSense || received_.size() < length) break;
        received_.erase(0, length);
        ++frames;
    }
    // Checked after the loop, so whole frames that came in just before the end still count.
    if (!makesSense || socket_->state() == TcpSocket::State::Closed) TcpClose();
    return frames;
}
