#pragma once

#include "engine/base/Ref.h"

#include <cstdint>
#include <random>
#include <string>
#include <string_view>
#include <vector>

/// A pretended store of the kind that apps have: it gives the game a receipt for each payment, and keeps the purchase
/// open until the game has it closed. It has the moods of a real one, too: it fails, answers late or twice, and brings
/// up what was closed long ago. They follow from the clock, so that a run off screen repeats itself.
///
/// The purchases last on the device. An object is one run of the game.
class ReceiptStore : public Ref {
public:
    struct Purchase {
        std::string key;  // the game server's number for it
        std::string product;
        bool isReported = false;
        int64_t reportAt = 0;  // the next time, in seconds of the clock
        int64_t closeAt = 0;

        bool isOpen() const;
        std::string order() const { return "order-" + key; }
    };
    static std::vector<Purchase> purchases();

    ReceiptStore();

    /// For the title: the game hears of what is open.
    void reportOpenPurchases();
    void sell(std::string_view key, std::string_view product);
    void close(std::string_view product);

private:
    Purchase* openPurchase(std::string_view product);
    void reportWhatIsDue();
    void save() const;
    int below(int count) { return static_cast<int>(dice_() % static_cast<uint32_t>(count)); }
    bool oneIn(int count) { return below(count) == 0; }

    std::vector<Purchase> purchases_ = purchases();
    std::mt19937 dice_;  // not the game's, whose order of draws matters
};
