#pragma once

// The device tells the player what has been finished while he was away. Each of these plans one kind of notification
// anew, or cancels it when the player has switched it off. Call it whenever a time that it goes by has changed.

/// Buildings whose upgrade ends.
void handleEnchantNotificationEvent(bool enabled);
/// A gold mine that is full.
void handleProduceNotificationEvent(bool enabled);
/// Resource items that the workshop has made.
void handleMakeNotificationEvent(bool enabled);
/// The current hero has all his action points again.
void handleActingNotificationEvent(bool enabled);
