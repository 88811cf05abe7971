#include "Classes/app/purchases/ReceiptQueue.h"

#include "Classes/common/Singleton.h"
#include "Classes/data/state/CGlobalData.h"
#include "Classes/net/CWebClient.h"

#include <algorithm>

ReceiptQueue* ReceiptQueue::getInstance() { return Singleton<ReceiptQueue>::get(); }

/// Stores have several names for a product.
static bool isAwaited(std::string_view product) {
    const CWebClient::Purchase& purchase = CWebClient::getInstance()->purchase;
    return purchase.isAwaited &&
           game().getIapInfo_primaryKey(product) == game().getIapInfo_primaryKey(purchase.productId);
}

void ReceiptQueue::add(Receipt receipt) {
    auto known = std::ranges::find(waiting_, receipt.proof, &Receipt::proof);
    if (known == waiting_.end()) known = waiting_.insert(known, std::move(receipt));
    // A store sells nothing of which an older purchase is left over. It answers with that one.
    if (!isUnderWay_ && isAwaited(known->product)) send(*known);
}

void ReceiptQueue::sendNext() {
    // The server may not survive one, and the player would lose his connection again and again.
    constexpr int mostTries = 2;
    std::erase_if(waiting_, [](const Receipt& receipt) { return receipt.tries >= mostTries; });
    if (!waiting_.empty()) send(waiting_.front());
}

/// It stays in the list until there is an answer: the connection may be lost before.
void ReceiptQueue::send(Receipt& receipt) {
    ++receipt.tries;
    isUnderWay_ = true;
    auto answered = [this, proof = receipt.proof] {
        std::erase_if(waiting_, [&](const Receipt& each) { return each.proof == proof; });
    };
    receipt.send(std::move(CWebClient::ask(this, answered).whenAnswered({this, [this] { isUnderWay_ = false; }})));
}
