/*
 * Gives `handleActingNotificationEvent` a body that only calls `notBuiltYet`.
 */
#include "Classes/app/LocalNotifications.h"

#include "Classes/common/Later.h"

void handleActingNotificationEvent(bool) { notBuiltYet(); }
