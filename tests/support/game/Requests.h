#pragma once

#include "Classes/net/wire/Command.h"
#include "engine/data/Value.h"

#include <iosfwd>

class HttpRequest;

/// A request as the server would read it.
struct SentRequest {
    Command command;
    std::string address;
    std::string body;
    /// Of a packed request; the header is empty before there is a session.
    std::string header = {};
    std::string record = {};
    /// Of a JSON request: its text, with the keys in their order, and the same to look into.
    std::string text = {};
    Value document = {};
};

/// Takes the network's place for as long as it lives: it sees what the game asks, and answers as the server.
class Requests {
public:
    Requests();
    ~Requests();
    /// From now on requests go to a real server.
    void useNetwork();

    /// What the game has asked so far, in order, whether it has left the queue or not.
    std::vector<SentRequest> all() const;
    std::vector<Command> commands() const;
    int count(Command command) const;
    /// The test fails when there is none.
    SentRequest last() const;
    /// Ends what is open without a reply, and forgets everything.
    void clear();

    /// These answer the first open request of this command. Those before it end without a reply.
    void answer(Command command, int result, const Value& document = Value::map());
    void answerRecord(Command command, int result, std::string_view record);
    void answerAsIs(Command command, int httpStatus, std::string_view body);

private:
    std::vector<SentRequest> sent_;
};

void PrintTo(Command command, std::ostream* out);
