/*
 * Purchases pass through three steps: sell adds one, reportWhatIsDue hands it to the game once its
 * reportAt has come, and close gives it a closeAt. Closed records stay in the list, so they can be
 * reported again. The list is read from the settings when the object is made, and save writes it
 * back whole. Answers to the game go through Director::runLater, so sell returns before the game
 * hears of them.
 */
#include "device/ReceiptStore.h"

#include "device/ActivityCalls.h"
#include "device/ActivityReports.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/scene/Director.h"
#include "engine/services/Settings.h"

#include <algorithm>
#include <limits>
#include <sstream>

namespace {

constexpr std::string_view purchasesKey = "desktop.purchases";
constexpr int64_t never = std::numeric_limits<int64_t>::max();

// In seconds.
constexpr int longestAnswer = 20;
constexpr int longestPayment = 400;  // at his bank
constexpr int longestPause = 60;     // before the store repeats itself

}  // namespace

// ---- What lasts

bool ReceiptStore::Purchase::isOpen() const { return Clock::seconds() < closeAt; }

std::vector<ReceiptStore::Purchase> ReceiptStore::purchases() {
    std::vector<Purchase> all;
    std::istringstream text(Settings::getText(purchasesKey));
    // Reading ends at the first record that is incomplete. Fields are split at white space, so key
    // and product must each be one word that isn't empty.
    for (Purchase each; text >> each.key >> each.product >> each.isReported >> each.reportAt >> each.closeAt;)
        all.push_back(each);
    return all;
}

void ReceiptStore::save() const {
    std::string text;
    for (const Purchase& each : purchases_)
        text += formatted("%s %s %d %d %d\n", each.key, each.product, each.isReported, each.reportAt, each.closeAt);
    Settings::save(purchasesKey, text);
}

// ---- A run of the game

ReceiptStore::ReceiptStore() {
    for (Purchase& each : purchases_)
        if (each.isOpen()) each.closeAt = never;  // the last run no longer tries to close it
    Director::schedule(this, "reportWhatIsDue", 0, &ReceiptStore::reportWhatIsDue);
}

void ReceiptStore::reportOpenPurchases() {
    // One that was never reported is left alone, as its own reportAt still stands.
    for (Purchase& each : purchases_)
        if (each.isOpen() && each.isReported) each.reportAt = Clock::seconds();
}

void ReceiptStore::sell(std::string_view key, std::string_view product) {
    constexpr auto cancel = [] { ActivityReports::current().payProduct(ActivityReports::cancelled); };
    const int64_t now = Clock::seconds();
    // The same clock reading gives the same draws, so the order of the draws below decides what a
    // repeated run does.
    dice_.seed(static_cast<uint32_t>(Clock::microseconds()));

    // It sells nothing again before that is closed.
    if (Purchase* open = openPurchase(product)) {
        if (oneIn(2)) return Director::runLater(cancel);
        open->reportAt = now;
        return save();
    }
    // No purchase of this product is open here, so each match is a closed one. It may come up
    // again after 0 to 19 seconds.
    for (Purchase& closed : purchases_)
        if (closed.product == product && oneIn(2)) closed.reportAt = now + below(longestAnswer);

    if (oneIn(10)) return Director::runLater(cancel);
    if (oneIn(10)) return Director::runLater([] { ActivityReports::current().iapFail(); });
    int seconds = oneIn(3) ? below(longestAnswer) : 0;
    if (oneIn(10)) {
        Director::runLater([] { ActivityReports::current().remainPopup(); });
        seconds = below(longestPayment);
    }
    purchases_.push_back(
        {.key = std::string(key), .product = std::string(product), .reportAt = now + seconds, .closeAt = never});
    save();
}

// A purchase that the game hasn't heard of can't be closed. Without a pause closeAt is the current
// second, and isOpen is false at once.
void ReceiptStore::close(std::string_view product) {
    Purchase* open = openPurchase(product);
    if (!open || !open->isReported) return;
    // Sometimes the store can't be reached, and the activity tries again by itself.
    open->closeAt = Clock::seconds() + (oneIn(4) ? below(longestPause) : 0);
    logLine("the store closes %s", open->order());
    save();
}

// The pointer leads into purchases_ and holds only until the next push_back.
ReceiptStore::Purchase* ReceiptStore::openPurchase(std::string_view product) {
    const auto found = std::ranges::find_if(
        purchases_, [&](const Purchase& each) { return each.product == product && each.isOpen(); });
    return found == purchases_.end() ? nullptr : &*found;
}

/// Only while the account that has paid is signed in. The desktop has no other one.
void ReceiptStore::reportWhatIsDue() {
    if (!check_dasquin_login()) return;
    const int64_t now = Clock::seconds();
    for (Purchase& each : purchases_) {
        // Closed purchases aren't skipped here: that is how old receipts return.
        if (each.reportAt > now) continue;
        each.isReported = true;
        each.reportAt = oneIn(2) ? now + below(longestPause) : never;
        logLine("the store reports %s", each.order());
        // The lambda copies the purchase, since purchases_ may have moved its elements before the
        // call runs.
        Director::runLater(unowned([each] {
            ActivityReports::current().reqIapAuth(each.key, "receipt", "signature", each.product, each.order());
        }));
        save();
    }
}
