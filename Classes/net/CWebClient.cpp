#include "Classes/net/CWebClient.h"

#include "Classes/data/CGlobalData.h"

static RefPtr<CWebClient> instance;

CWebClient* CWebClient::getInstance() {
    if (!instance) instance = new CWebClient();
    return instance;
}

void CWebClient::destroyInstance() { instance = nullptr; }

void CWebClient::setSelector(ReplyHandler handler, Callback<void()> whenAnswered) {
    waiting_ = {std::move(handler), std::move(whenAnswered)};
}

void CWebClient::answer(int result, const ServerReply& reply) {
    Waiting answered = std::exchange(waiting_, {});  // the handler may wait for another reply already
    answered.whenAnswered();
    answered.handler(result, reply);
}

CGlobalData* CWebClient::gameState() const { return visited_ ? visited_.get() : CGlobalData::getInstance(); }

void CWebClient::beginVisit(CGlobalData* visited) { visited_ = visited; }

void CWebClient::endVisit() {
    visited_ = nullptr;
    std::exchange(waiting_, {}).whenAnswered();
}
