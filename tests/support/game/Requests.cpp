/*
 * Stands between the game's request queue and the network. The transport set here sends nothing:
 * it keeps a decoded copy of each request, which stays under way until an answer is passed to its
 * `onResponse`. Answers are wrapped as the game expects them, then delivered to the first open
 * request of the command.
 */
#include "tests/support/game/Requests.h"

#include "Classes/net/CWebClient.h"
#include "Classes/net/wire/Packing.h"
#include "Classes/net/wire/RequestQueue.h"
#include "engine/data/Documents.h"

#include <gtest/gtest.h>

namespace {

RequestQueue& queue() { return CWebClient::getInstance()->queue(); }

// Three shapes are told apart by their keys: "MSG" holds a base64 packet, "message" an encoded
// JSON text, and without either the body is the JSON itself. The tag carries the command's number.
SentRequest readRequest(const HttpRequest& http) {
    SentRequest request{static_cast<Command>(std::stoi(http.tag)), http.address, http.body};
    Value envelope = readJson(http.body);
    if (envelope.has("MSG")) {
        std::string packet = fromBase64(envelope["MSG"].text()).value();
        // A record-encoded packet begins with 15 bytes of header; for other encodings the whole
        // packet is the record.
        size_t headerSize = infoOf(request.command).encoding == Encoding::Record ? 15 : 0;
        request.header = packet.substr(0, headerSize);
        request.record = packet.substr(headerSize);
    } else {
        request.text = envelope.has("message") ? DecodePacket(envelope["message"].text()).value() : http.body;
        request.document = readJson(request.text);
    }
    return request;
}

/// Drops requests until one of this command is under way. None when there is no such request.
HttpRequest* advanceTo(Command command) {
    // With A, B and C queued and B wanted, A is cancelled, B is returned and C stays. Requests are
    // compared by address, so another one of the same command isn't cancelled along with the open
    // one.
    for (queue().sendNext(); const RequestQueue::Request* open = queue().underWay(); queue().sendNext()) {
        if (open->command == command) return open->http;
        queue().cancel([open](const RequestQueue::Request& request) { return &request == open; });
    }
    return nullptr;
}

}  // namespace

Requests::Requests() {
    RequestQueue::setTransport([this](HttpRequest& http) { sent_.push_back(readRequest(http)); });
}

Requests::~Requests() { useNetwork(); }

void Requests::useNetwork() { RequestQueue::setTransport({}); }

// Sent requests come first, then those still waiting, which are decoded anew at each call.
std::vector<SentRequest> Requests::all() const {
    std::vector<SentRequest> requests = sent_;
    for (const RequestQueue::Request& waiting : queue().waiting()) requests.push_back(readRequest(*waiting.http));
    return requests;
}

std::vector<Command> Requests::commands() const {
    std::vector<Command> commands;
    for (const SentRequest& request : all()) commands.push_back(request.command);
    return commands;
}

int Requests::count(Command command) const { return static_cast<int>(std::ranges::count(commands(), command)); }

SentRequest Requests::last() const {
    std::vector<SentRequest> requests = all();
    // GoogleTest reports the exception as a failure of the test.
    if (requests.empty()) throw std::logic_error("nothing was asked of the server");
    return requests.back();
}

void Requests::clear() {
    // Cancelling comes first, so that anything sent meanwhile is forgotten too.
    queue().cancel([](const RequestQueue::Request&) { return true; });
    sent_.clear();
}

// The document is JSON within JSON: written, encoded, and put as a text under "msg".
void Requests::answer(Command command, int result, const Value& document) {
    answerAsIs(command, 200,
               writeJson(Value::map({{"rc", result}, {"z", 1}, {"msg", EncodePacket(writeJson(document))}})));
}

void Requests::answerRecord(Command command, int result, std::string_view record) {
    answerAsIs(command, 200, writeJson(Value::map({{"rc", result}, {"NEW", 125}, {"MSG", toBase64(record)}})));
}

void Requests::answerAsIs(Command command, int httpStatus, std::string_view body) {
    // Holds a reference of its own, so that the request lives through its callback even if the
    // queue lets go of it.
    RefPtr<HttpRequest> http = advanceTo(command);
    ASSERT_TRUE(http) << "no request waits for the answer to " << testing::PrintToString(command);
    HttpResponse response;
    response.status = httpStatus;
    response.body = body;
    http->onResponse(response);
}

void PrintTo(Command command, std::ostream* out) { *out << infoOf(command).name << ' ' << static_cast<int>(command); }
