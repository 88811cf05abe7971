/*
 * Start-up hooks without work: the gauge call is empty, the others call notBuiltYet().
 */
#include "Classes/net/login/StartUp.h"

#include "Classes/common/Later.h"
#include "Classes/net/login/UserRecord.h"

void setRecvLoadingPercent(Command) {}
void finishStartUp() { notBuiltYet(); }
void SetUserData(CGlobalData&, const Value&) { notBuiltYet(); }
