#pragma once

#include "engine/base/Ref.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <string_view>

class Asking;

/// What stores say has been paid. The game server delivers it, and then the store is told to close the purchase.
///
/// Stores also report what an earlier run has left over: whenever they like, and more than once. Only the receipt that
/// the player waits for goes to the server at once; all others wait for the village of him who has paid. None is kept
/// on the device: what the game doesn't have the store close, the store reports again at the next launch.
class ReceiptQueue : public Ref {
public:
    static ReceiptQueue* getInstance();

    struct Receipt {
        std::string product;
        std::string proof;  // whatever no other purchase has
        std::function<void(Asking&&)> send;
    };
    void add(const Receipt& receipt);
    /// The one that has waited longest. The busy indicator is there until it is answered, so that the player begins
    /// nothing that its answer could disturb.
    void sendNext();
    /// Only after a delivery: what a store has closed, it neither reports again nor pays back. It closes whatever
    /// purchase of the product is open, and that is one at most.
    void close(std::string_view product);

private:
    /// One that is refused, or was sent in vain too often, is left to the store until it is reported again.
    enum class State { Waits, Delivered, LeftToStore };
    struct Known : Receipt {
        int64_t account;       // that was logged in when it came, or the next
        std::string signedIn;  // the player's id in his channel by then
        State state = State::Waits;
        int tries = 0;
        bool isClosed = false;  // the store has been told since
    };
    void send(Known& receipt);
    void takeAnswer(Known& receipt, int result);

    std::deque<Known> known_;  // all of this run, which stay where they are
    bool isUnderWay_ = false;  // one of them
};
