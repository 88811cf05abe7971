#include "Classes/app/purchases/ReceiptQueue.h"

#include "Classes/common/Singleton.h"
#include "Classes/net/CWebClient.h"
#include "Classes/net/Result.h"
#include "device/ActivityCalls.h"

#include <algorithm>

ReceiptQueue* ReceiptQueue::getInstance() { return Singleton<ReceiptQueue>::get(); }

void ReceiptQueue::add(const Receipt& receipt) {
    const CWebClient& client = *CWebClient::getInstance();
    auto known = std::ranges::find(known_, receipt.proof, &Receipt::proof);
    if (known == known_.end()) {
        known = known_.insert(known, {receipt, client.accountId, getSnsID()});
    } else if (known->state == State::LeftToStore) {
        known->state = State::Waits;
        known->tries = 0;
    }
    // A store sells nothing of which an older purchase is left over. It answers with that one.
    if (!isUnderWay_ && client.purchase.isAwaitedAs(known->product)) send(*known);
}

void ReceiptQueue::sendNext() {
    // The server may not survive one, and the player would lose his connection again and again.
    constexpr int mostTries = 2;
    const int64_t player = CWebClient::getInstance()->accountId;
    // What came on the title, before his login, is his, unless somebody else was signed in by then.
    for (Known& receipt : known_)
        if (receipt.account == CWebClient::noAccount && (receipt.signedIn.empty() || receipt.signedIn == getSnsID()))
            receipt.account = player;
    for (Known& receipt : known_) {
        if (receipt.state != State::Waits || receipt.account != player) continue;
        if (receipt.tries < mostTries) return send(receipt);
        receipt.state = State::LeftToStore;
    }
}

/// It goes on waiting until there is an answer: the connection may be lost before.
void ReceiptQueue::send(Known& receipt) {
    ++receipt.tries;
    isUnderWay_ = true;
    auto answered = [this, &receipt](int result) { takeAnswer(receipt, result); };
    receipt.send(std::move(CWebClient::ask(this, answered).whenAnswered({this, [this] { isUnderWay_ = false; }})));
}

void ReceiptQueue::takeAnswer(Known& receipt, int result) {
    const bool wasDeliveredBefore = result == Result::ReceiptUsed;
    receipt.state = result == 0 || wasDeliveredBefore ? State::Delivered : State::LeftToStore;
    if (result == 0) return close(receipt.product);

    // This one may have been closed long since. Then the store would close another one, which isn't delivered yet.
    const bool hidesAnother = std::ranges::any_of(
        known_, [&](const Known& each) { return each.product == receipt.product && each.state != State::Delivered; });
    if (wasDeliveredBefore && !receipt.isClosed && !hidesAnother) close(receipt.product);
}

void ReceiptQueue::close(std::string_view product) {
    CWebClient::getInstance()->consumeProduct(product);
    for (Known& receipt : known_) receipt.isClosed |= receipt.product == product;
}
