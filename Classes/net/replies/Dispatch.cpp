#include "Classes/net/replies/Dispatch.h"

#include "Classes/app/BackManager.h"
#include "Classes/app/GameStatus.h"
#include "Classes/common/popups/CPopupManager.h"
#include "Classes/common/texts/CLocalizable.h"
#include "Classes/net/Result.h"
#include "Classes/net/login/StartUp.h"
#include "Classes/net/replies/ReplyCase.h"
#include "Classes/net/wire/Packing.h"
#include "Classes/net/wire/RequestQueue.h"
#include "engine/base/Log.h"
#include "engine/data/Documents.h"

#include <algorithm>

namespace {

bool endsSession(int result) {
    return result == 4 || result == Result::Undecipherable || result == 11 || result == Result::LoggedInElsewhere;
}

/// What the account can be played without. A success that leaves it out is like a refusal: the game goes on with what
/// it has.
constexpr Command spareRecords[] = {
    Command::GetDefenseInfo,         Command::GetUserBattleRecord, Command::ReqArmyCollection,
    Command::ReqItemCollection,      Command::GetCrackOfTimeInfo,  Command::GetUserLotteryDiscountInfo,
    Command::GetSecretShopGoodsList, Command::GetTreasureBoxInfo,  Command::GetLevelupPackageInfo,
    Command::SelectLevelupRewardAr,
};

void endSession(std::string_view message, int result = 0) {
    CPopupManager* popups = CPopupManager::getInstance();
    result == Result::LoggedInElsewhere ? popups->showForceExitPopup(message) : popups->showRestartPopup(message);
}

/// To the player it is a lost connection.
void refuseUnread(Command command, int httpStatus, std::string_view reason) {
    logLine("CWebClient.httpGetData(%s) : %s", infoOf(command).name, reason);
    drawInternetErrorPopup(httpStatus);
}
constexpr std::string_view lacksFields = "a success whose record is missing, or shorter than the game reads it";

/// None when it is no JSON object, or when what it carries can't be unpacked.
std::optional<ServerReply> unpack(Command command, std::string_view body, CGlobalData& game) {
    constexpr int recordMark = 125;
    Value envelope = readJson(body, "a reply");
    if (!envelope.isMap()) return std::nullopt;

    ServerReply reply{command, command == Command::GetServerTime ? 0 : envelope["rc"].toInt(), game, envelope};
    if (envelope["z"].toInt() == 1 && envelope.has("msg")) {
        reply.document = readJson(DecodePacket(envelope["msg"].text()).value_or(""), "a reply's document");
        // A refusal says enough by its result.
        if (reply.document.isNone() && reply.result == 0) return std::nullopt;
    } else if (envelope["NEW"].toInt() == recordMark && envelope.has("MSG")) {
        reply.record = fromBase64(envelope["MSG"].text());
        if (!reply.record && reply.result == 0) return std::nullopt;
    }
    return reply;
}

/// False when it is a success that lacks its record. Nothing has changed then.
bool applyCase(ServerReply& reply) {
    if (reply.result == 0 && reply.lacksRecord() && std::ranges::count(spareRecords, reply.command) > 0)
        reply.result = Result::LeftOut;
    const ReplyCase* replyCase = findReplyCase(reply.command);
    return !replyCase || replyCase->apply(reply);
}

/// False when the session is over.
bool apply(ServerReply& reply, int httpStatus) {
    if (reply.command == Command::VersionCheck && reply.result == Result::Undecipherable) {
        logLine("RC_DECRYPT_ERROR tag = %d ret = %d", static_cast<int>(reply.command), reply.result);
        drawInternetErrorPopup(httpStatus);
        return false;
    }
    if (int result = reply.result; endsSession(result)) {
        logLine("RECV tag[%d] error ret=[%d]", static_cast<int>(reply.command), result);
        if (reply.record) applyCase(reply);  // it may have a message of its own, and the first one stays
        result == Result::LoggedInElsewhere ? endSession(localizable("Add_login_device1"), result)
                                            : showSessionEnd(result);
        return false;
    }
    if (!applyCase(reply)) {
        refuseUnread(reply.command, httpStatus, lacksFields);
        return false;
    }
    setRecvLoadingPercent(reply.command);
    return true;
}

void complete(const ReplyWait& wait, const ServerReply& reply) {
    wait.end();
    wait.handler(reply);
}

void completeInOrder(ReplyWait wait, const ServerReply& reply) {
    std::deque<ReplyWait>& memberLists = CWebClient::getInstance()->queue().memberListWaits;
    // The player's own record follows, unless a message has held back the request for it.
    if (reply.command == Command::GetAllianceMemberList && reply.result == 0 && !backKey().aborted)
        return memberLists.push_back(std::move(wait));
    if (reply.command == Command::GetAllianceUserInfo && !memberLists.empty()) {
        ReplyWait memberList = std::move(memberLists.front());
        memberLists.pop_front();
        complete(memberList, reply);
    }
    complete(wait, reply);
}

}  // namespace

void httpGetData(Command command, const HttpResponse& response, ReplyWait wait) {
    CWebClient& client = *CWebClient::getInstance();
    CGlobalData* state = belongsToVisit(command) ? client.visitedState() : &game();
    // The answer to a logout may come in the next session, which it must not end.
    if (!state || game().networkErrorFlag || command == Command::AuthLogout) return wait.end();
    if (command == Command::OneStoreReceiptService) {
        client.ResponseReceiptConfirm(response);
        return wait.end();
    }

    // Where nobody reads the reply, a server may answer with nothing at all.
    bool isRead = findReplyCase(command) || wait.handler.readsContent();
    std::string_view body = response.body.empty() && !isRead ? "{}" : std::string_view(response.body);
    std::optional<ServerReply> reply = response.ok() ? unpack(command, body, *state) : std::nullopt;
    if (reply && !expect(wait.handler.fits(*reply), formatted("the handler takes another reply than that of command %d",
                                                              static_cast<int>(command))))
        wait.handler = {};
    if (!reply || (reply->result == 0 && !wait.handler.canRead(*reply))) {
        refuseUnread(command, response.status, reply ? lacksFields : "no answer that can be unpacked");
        return wait.end();
    }

    logLine("CWebClient.httpGetData(%s) : result %d, %d bytes", infoOf(command).name, reply->result,
            response.body.size());
    if (!apply(*reply, response.status)) return wait.end();
    client.lastResult = reply->result;
    if (reply->result == 0 && wait.onSuccess) wait.onSuccess();
    completeInOrder(std::move(wait), *reply);
}

bool belongsToVisit(Command command) {
    return command == Command::GetFriendCardInfo ||
           (command >= Command::GetFriendMisteryList && command <= Command::GetFriendUserInfo);
}

void drawInternetErrorPopup(int httpStatus) {
    if (GameStatus == G_STATUS_NETWORK_ERROR) return;
    GameStatus = G_STATUS_NETWORK_ERROR;
    logLine("CWebClient Internet Error..%d", httpStatus);
    drawFailRecvPopup();
}

void drawFailRecvPopup() { endSession(localizable("CWebClient_026")); }

void showSessionEnd(int result, std::string_view pattern) {
    endSession(formatted(pattern, localizable("CWebClient_026"), result), result);
}
