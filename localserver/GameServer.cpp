/*
 * Serves one account to the game: answer finds the command for a request, unwraps and checks it,
 * and carryOut runs it on a World built from the account and stores the outcome. Other methods
 * reach the same account from within the program, to load a sample, log in or change it, or set up
 * refusals that commands then meet. mutex_ guards the account and the refusals; store and
 * refusalOf take no lock themselves and expect their caller to hold it.
 */
#include "localserver/GameServer.h"

#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"
#include "localserver/Folders.h"
#include "localserver/account/AccountText.h"
#include "localserver/account/AccountValue.h"
#include "localserver/commands/Commands.h"
#include "localserver/wire/Shape.h"

#include <algorithm>
#include <filesystem>

using namespace Server;

namespace {

/// Also notes in the packet whom a document names as its sender.
std::optional<Question> readQuestion(const Command& command, Packet& packet, std::string& complaint) {
    // A document names its sender among its own fields, so these come before the command's: a
    // shape "X" becomes "AccountID LoginKey X".
    std::string shape =
        (command.wrapping == Wrapping::Document ? "AccountID LoginKey " : "") + std::string(command.shape);
    std::optional<Value> fields =
        (isDocument(command.wrapping) ? readDocument : readRecord)(packet.content, shape, complaint);
    if (!fields) return std::nullopt;
    if (fields->has("AccountID") && (*fields)["AccountID"].toInt64() != packet.accountId) {
        complaint = "its document and its envelope name different accounts";
        return std::nullopt;
    }
    if (fields->has("LoginKey")) packet.loginKey = (*fields)["LoginKey"].toInt64();
    return Question(*fields);
}

Result checkSender(const Packet& packet, const Stored::Session& session) {
    // A login key of 0 in the session means that nobody has logged in, so a packet full of zeros
    // doesn't match a new account. A header byte or crypto key that the packet doesn't carry
    // counts as equal; whether a crypto key has to be there is settled in answer.
    bool isPlayer = session.loginKey != 0 && packet.accountId == session.accountId &&
                    packet.loginKey == session.loginKey &&
                    packet.headerByte.value_or(session.headerByte) == session.headerByte;
    if (!isPlayer) return Result::WrongLogin;
    return packet.cryptoKey.value_or(session.cryptoKey) == session.cryptoKey ? Result::Fine : Result::WrongCryptoKey;
}

}  // namespace

// With no account file named, the account lives in memory only. Otherwise the path is made
// absolute, so that a later change of the working directory doesn't move it.
GameServer::GameServer(std::string_view accountFile, uint16_t port)
    : accountFile_(accountFile.empty() ? "" : std::filesystem::absolute(accountFile).string()), web(port) {
    if (auto file = readWholeFile(accountFile_)) {
        std::string complaint;
        std::optional<AccountData> stored = accountOf(readJson(*file, accountFile_), complaint);
        // The next login would write a new account over it.
        if (!expect(stored.has_value(), complaint)) Files::write(accountFile_ + ".unreadable", *file);
        account_ = stored.value_or(AccountData());
    }
    web.answer("*", [this](const WebServer::Request& request) { return answer(request); });
}

// ---- The account

bool GameServer::loadSample(const std::string& name) {
    std::string complaint;
    std::optional<AccountData> sample = readAccountFile(name, Tables::sample(), Time::now(), complaint);
    if (!expect(sample.has_value(), formatted("the account %s: %s", name, complaint))) return false;
    std::lock_guard lock(mutex_);
    store(std::move(*sample));
    return true;
}

Value GameServer::account() const { return valueOf(accountData()); }

AccountData GameServer::accountData() const {
    std::lock_guard lock(mutex_);
    return World(account_, Tables::sample(), Time::now()).account;
}

void GameServer::changeAccount(const std::function<void(World&)>& change) {
    std::lock_guard lock(mutex_);
    World world(account_, Tables::sample(), Time::now());
    // Runs with mutex_ held, so no command comes between reading the account and storing it.
    change(world);
    store(std::move(world.account));
}

Stored::Session GameServer::logIn() {
    Stored::Session session;
    changeAccount([&](World& world) { session = openSession(world); });
    return session;
}

void GameServer::confirmPayment(std::string_view order) {
    changeAccount([&](World& world) {
        if (Stored::Order* begun = findKey(world.account.orders, Value(order).toInt64())) begun->paid = true;
    });
}

// The caller holds mutex_. An equal account costs no writing. A failed write is only logged, and
// the account in memory has changed all the same.
void GameServer::store(AccountData account) {
    if (account == account_) return;
    account_ = std::move(account);
    if (accountFile_.empty()) return;
    std::error_code error;
    std::filesystem::create_directories(std::filesystem::path(accountFile_).parent_path(), error);
    if (!Files::write(accountFile_, writeJson(valueOf(account_)))) logLine("the game server can't store its account");
}

// ---- Refusals on demand

void GameServer::refuse(std::string_view command, int result, int times) {
    std::lock_guard lock(mutex_);
    refusals_.push_back({std::string(command), result, times});
}

void GameServer::endRefusals() {
    std::lock_guard lock(mutex_);
    refusals_.clear();
}

std::optional<int> GameServer::refusalOf(std::string_view command) {
    // The first match in the order of adding wins, so an earlier "*" hides a later refusal of a
    // single command.
    auto refusal = std::ranges::find_if(
        refusals_, [&](const Refusal& each) { return each.command == command || each.command == "*"; });
    if (refusal == refusals_.end()) return std::nullopt;
    int result = refusal->result;
    // Counts down only from above 0: with 2 the second use removes the refusal, with 0 it stays
    // until endRefusals. The result is copied before, because erasing ends the entry.
    if (refusal->times > 0 && --refusal->times == 0) refusals_.erase(refusal);
    return result;
}

// ---- Commands

WebServer::Reply GameServer::answer(const WebServer::Request& request) {
    const Command* known = commandAt(request.path);
    if (!known || request.method != "POST") {
        reportFault(Fault::UnknownCommand, formatted("%s %s", request.method, request.path));
        return {.status = 404};
    }
    const Value envelope = readJson(request.body, "a command");
    const Command& command = *known;

    std::string complaint;
    std::optional<Packet> packet = unwrap(envelope, command.wrapping, complaint);
    std::optional<Question> question = packet ? readQuestion(command, *packet, complaint) : std::nullopt;
    bool needsCryptoKey = isDocument(command.wrapping) && !request.path.starts_with("/Login/");
    if (question && packet->cryptoKey.has_value() != needsCryptoKey) complaint = "\"cryptoKey\" is missing or too much";
    // An empty complaint stands for success, so unwrap and readQuestion must give a reason
    // whenever they return nothing: further down both results are used without another test.
    if (!complaint.empty()) {
        reportFault(Fault::UnreadableCommand, formatted("%s: %s", command.name, complaint));
        return {.status = 400, .body = complaint};
    }
    // A record whose header names the player needs the login even under "/Login/".
    bool needsLogin = request.path.starts_with("/Game/") || command.wrapping == Wrapping::Record;
    return {.body = wrap(carryOut(command, *question, *packet, needsLogin))};
}

Answer GameServer::carryOut(const Command& command, const Question& question, const Packet& packet, bool needsLogin) {
    std::lock_guard lock(mutex_);
    // Comes before the login check, so a refusal on demand is met, and counted, whoever sends the
    // command.
    if (auto result = refusalOf(command.name)) return refused(static_cast<Result>(*result));
    if (Result result = checkSender(packet, account_.session); needsLogin && result != Result::Fine)
        return refused(result);

    World world(account_, Tables::sample(), Time::now());
    Answer answer = command.answer(question, world);
    // After a refusal the World is dropped, with whatever the command had already changed in it.
    if (!answer.isRefusal) store(std::move(world.account));
    return answer;
}
