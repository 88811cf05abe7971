#pragma once

#include "engine/data/Value.h"
#include "localserver/WebServer.h"
#include "localserver/account/AccountData.h"

#include <mutex>

namespace Server {
struct Answer;
struct Command;
struct Packet;
struct World;
class Question;
}  // namespace Server

/// Plays the game server for one player. It invents no rules beyond what the game needs to go on. Its commands stand in
/// localserver/commands.
class GameServer {
public:
    /// Keeps the account in a file, or only in memory when none is given. Without one, the player is new.
    explicit GameServer(std::string_view accountFile = "", uint16_t port = 0);

    /// As the game wants it, with a slash at its end.
    std::string address() const { return web.address(); }
    /// What comes to that address; a test may also ask without the network.
    WebServer::Reply answer(const WebServer::Request& request);

    /// Replaces the account with one of localserver/accounts, by its name or its path. False, and a fault, when it
    /// can't be read.
    bool loadSample(const std::string& name);
    /// A copy of the account as it is now, with the fields of `AccountData`.
    Value account() const;
    /// The same with its types.
    Server::AccountData accountData() const;
    void changeAccount(const std::function<void(Server::World&)>& change);

    /// For a test that leaves the login out: what the game must then send with its commands.
    Server::Stored::Session logIn();
    /// The store has taken the money for a purchase. `order` is the key that the server gave the game for it.
    void confirmPayment(std::string_view order);

    /// Has a command answer with a result code and do nothing, so many times; 0 is always. "*" is any command.
    void refuse(std::string_view command, int result, int times = 0);
    void endRefusals();

private:
    struct Refusal {
        std::string command;
        int result;
        int times;
    };

    Server::Answer carryOut(const Server::Command& command, const Server::Question& question,
                            const Server::Packet& packet, bool needsLogin);
    std::optional<int> refusalOf(std::string_view command);
    void store(Server::AccountData account);

    const std::string accountFile_;
    mutable std::mutex mutex_;
    Server::AccountData account_;
    std::vector<Refusal> refusals_;

public:
    WebServer web;
};
