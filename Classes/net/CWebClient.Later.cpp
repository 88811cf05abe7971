/*
 * Defines the receipt handler, which ignores its response and calls `notBuiltYet()`.
 */
#include "Classes/net/CWebClient.h"

#include "Classes/common/Later.h"

void CWebClient::ResponseReceiptConfirm(const HttpResponse&) { notBuiltYet(); }
