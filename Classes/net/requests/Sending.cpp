/*
 * Turns a command and its payload into an HTTP POST and puts it in the client's queue.
 * `SendDataPacket` and `SendJsonPacket` check the payload against the command's encoding, build
 * the body and meet in `post`, which adds the address and the pending `ReplyWait`. The body is
 * finished at the time of the call, so it holds the account and login keys of that moment, not of
 * the moment it leaves the queue.
 */
#include "Classes/net/requests/Sending.h"

#include "Classes/app/BackManager.h"
#include "Classes/common/popups/CPlatform.h"
#include "Classes/net/wire/Packing.h"
#include "Classes/net/wire/RequestQueue.h"
#include "engine/base/Log.h"
#include "engine/services/Settings.h"

namespace {

// The order of the `Command` values matters here: whatever comes before `GetServerTime` goes to
// the login path and the rest to the game path. A new command put on the wrong side would get the
// wrong address.
std::string addressOf(const CommandInfo& info) {
    if (info.encoding == Encoding::PlainJson) return Deployment::text("receiptServer");
    const std::string& base = CWebClient::getInstance()->baseAddress();
    if (info.name.empty()) return base;
    return base + (info.command < Command::GetServerTime ? "Login/kelmoor/" : "Game/kelmoor/") + std::string(info.name);
}

bool isPacked(const CommandInfo& info) {
    return info.encoding == Encoding::Record || info.encoding == Encoding::BareRecord;
}

void post(const CommandInfo& info, std::string body, std::function<void()> onSuccess) {
    RefPtr<HttpRequest> http = HttpRequest::create(HttpRequest::Method::Post, addressOf(info));
    http->headers = {"Content-Type:application/json"};
    http->tag = std::to_string(static_cast<int>(info.command));
    http->body = std::move(body);
    CWebClient& client = *CWebClient::getInstance();
    // This takes the pending wait out and leaves an empty one, so the next request doesn't inherit
    // it.
    ReplyWait wait = client.setSelector({});
    wait.onSuccess = std::move(onSuccess);
    client.queue().push({info.command, http, std::move(wait)});
}

RequestDocument envelopeOf(const RequestDocument& document, Encoding encoding) {
    const CWebClient& client = *CWebClient::getInstance();
    // Encoding comes first because `len` counts the encoded text, not the JSON it was made from.
    std::string message = EncodePacket(document.text());
    RequestDocument envelope({{"AccountID", client.accountId}, {"len", message.size()}, {"message", message}});
    if (encoding == Encoding::Json)
        envelope.add({{"cryptoKey", client.cryptoKey.empty() ? Deployment::text("cryptoKey") : client.cryptoKey}});
    return envelope;
}

}  // namespace

void SendDataPacket(Command command, const RequestRecord& record, std::function<void()> onSuccess) {
    // The header is 8 bytes of account, 4 of login key, 2 of length and 1 more byte, 15 in all. A
    // record of 8 bytes thus announces a length of 23.
    constexpr size_t headerSize = 15;
    constexpr size_t largestPacket = 8196;
    const CommandInfo& info = infoOf(command);
    // The header is counted even for a `BareRecord`, which is sent without one, so a record may
    // have 8196 - 15 = 8181 bytes either way.
    size_t length = headerSize + record.bytes().size();
    if (!expect(isPacked(info), "this command travels as JSON")) return;
    if (!expect(record.holdsAll(), "more keys than the record has room for")) return;
    if (!expect(length <= largestPacket, "the record is too long for a packet")) return;

    const CWebClient& client = *CWebClient::getInstance();
    std::string packet;
    if (info.encoding == Encoding::Record)
        packet = RequestRecord().i64(client.accountId).i32(client.loginKey).i16(length).u8(client.headerByte).bytes();
    packet += record.bytes();
    post(info, RequestDocument({{"MSG", toBase64(packet)}}).text(), std::move(onSuccess));
}

void SendJsonPacket(Command command, const RequestDocument& document, std::function<void()> onSuccess) {
    const CommandInfo& info = infoOf(command);
    if (!expect(!isPacked(info), "this command travels as a record")) return;
    if (backKey().aborted && command != Command::AuthLogout) return;
    // A `PlainJson` command sends the document as it stands; the others wrap it in an envelope.
    post(info, (info.encoding == Encoding::PlainJson ? document : envelopeOf(document, info.encoding)).text(),
         std::move(onSuccess));
}

void sendQuery(Command command) {
    isPacked(infoOf(command)) ? SendDataPacket(command, RequestRecord().u8(0)) : SendJsonPacket(command, GetSendDoc());
}

RequestDocument GetSendDoc(RequestDocument::Members members) {
    const CWebClient& client = *CWebClient::getInstance();
    return RequestDocument({{"AccountID", client.accountId}, {"LoginKey", client.loginKey}}).add(members);
}

// Must be called before the request is sent, since `post` takes the wait away. The wait is taken
// out, marked and put back; the indicator is raised only if the wait wasn't marked yet, so a
// second call doesn't raise it twice.
void showBusyUntilAnswered() {
    CWebClient& client = *CWebClient::getInstance();
    ReplyWait wait = client.setSelector({});
    if (!std::exchange(wait.showsBusy, true)) CPlatform::getInstance()->viewIndicate();
    client.setSelector(std::move(wait));
}
