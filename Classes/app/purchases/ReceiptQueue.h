#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <string>
#include <vector>

class Asking;

/// What stores say has been paid, until the game server has answered. It delivers the goods.
///
/// Stores also report what an earlier run has left over: whenever they like, and more than once. Only the receipt that
/// the player waits for goes to the server at once; all others wait for his village. None is kept on the device: what
/// the game doesn't have the store settle, the store reports again at the next launch.
class ReceiptQueue : public Ref {
public:
    static ReceiptQueue* getInstance();

    struct Receipt {
        std::string product;
        std::string proof;  // whatever no other purchase has
        std::function<void(Asking&&)> send;
        int tries = 0;
    };
    void add(Receipt receipt);
    /// The one that has waited longest. The busy indicator is there until it is answered, so that the player begins
    /// nothing that its answer could disturb.
    void sendNext();

private:
    void send(Receipt& receipt);

    std::vector<Receipt> waiting_;
    bool isUnderWay_ = false;  // one of them
};
