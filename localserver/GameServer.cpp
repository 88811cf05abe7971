#include "localserver/GameServer.h"

#include "engine/base/Log.h"
#include "engine/data/Documents.h"
#include "engine/services/Files.h"
#include "localserver/GameCommands.h"

#include <algorithm>
#include <filesystem>

GameServer::GameServer(std::string_view accountFile, uint16_t port)
    : accountFile_(accountFile.empty() ? "" : std::filesystem::absolute(accountFile).string()), web(port) {
    if (Files::exists(accountFile_)) account_ = readJson(Files::read(accountFile_), accountFile_);
    web.answer("*", [this](const WebServer::Request& request) { return answer(request); });
}

Value GameServer::account() const {
    std::lock_guard lock(mutex_);
    return account_;
}

void GameServer::setAccount(const Value& account) {
    std::lock_guard lock(mutex_);
    store(account);
}

void GameServer::refuse(std::string_view command, int result, int times) {
    std::lock_guard lock(mutex_);
    refusals_.push_back({std::string(command), result, times});
}

std::optional<int> GameServer::refusalOf(std::string_view command) {
    auto refusal = std::ranges::find(refusals_, command, &Refusal::command);
    if (refusal == refusals_.end()) return std::nullopt;
    int result = refusal->result;
    if (refusal->times > 0 && --refusal->times == 0) refusals_.erase(refusal);
    return result;
}

void GameServer::store(const Value& account) {
    if (account == account_) return;
    account_ = account;
    if (!accountFile_.empty()) Files::write(accountFile_, writeJson(account));
}

WebServer::Reply GameServer::answer(const WebServer::Request& request) {
    const Command* command = findCommand(request.path);
    if (!command || request.method != "POST") {
        logLine("the game server doesn't know %s %s", request.method, request.path);
        return {.status = 404};
    }
    std::string complaint;
    bool needsKey = command->family == Command::Family::Game;
    std::optional<Question> question = readQuestion(request.body, command->wrapping, needsKey, complaint);
    if (!question) {
        logLine("the game server can't read %s: %s", command->name, complaint);
        return {.status = 400, .body = complaint};
    }

    std::lock_guard lock(mutex_);
    if (auto result = refusalOf(command->name)) return {.body = writeAnswer({.result = *result})};
    Value account = account_;
    Answer answer = command->answer(*question, account);
    store(account);
    return {.body = writeAnswer(answer)};
}
