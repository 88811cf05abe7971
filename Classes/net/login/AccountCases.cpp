#include "Classes/net/replies/ReplyCase.h"

namespace {

void takeServerTime(ServerReply& reply) { reply.game.SetServerTime(reply.document["ServerTime"].text()); }

}  // namespace

ReplyCases accountCases() {
    static constexpr ReplyCase cases[] = {
        ReplyCase::onSuccess<takeServerTime>(Command::GetServerTime),
    };
    return cases;
}
