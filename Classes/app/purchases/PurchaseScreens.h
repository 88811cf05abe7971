#pragma once

struct IAP_PRODUCT_INFO;

// How the screens that sell for real money hear what has become of a purchase. Any of them may be gone by then.

/// A success, on the package pop-up, the development quests or the shop. When none of them is open, the village will
/// tell of it, and the answer is false.
bool showPurchase(const IAP_PRODUCT_INFO& product);

/// The player no longer waits for the store: the busy indicator goes, and the shop takes touches again. Answers whether
/// he did wait.
bool endPurchase();
/// The shop rests while the store is open; the two pop-ups don't.
bool isBuyingOnPopup();

/// The village's button for a purchase that is paid and not delivered.
void showPendingPurchaseButton(bool shown);
