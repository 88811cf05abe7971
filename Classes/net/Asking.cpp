/*
 * Lends a reply wait to the web client for the length of one statement, then puts back the wait
 * that was there before.
 */
#include "Classes/net/Asking.h"

#include "Classes/common/popups/CPlatform.h"
#include "Classes/net/CWebClient.h"

void ReplyWait::end() const {
    if (showsBusy) CPlatform::getInstance()->hideIndicate();
    whenAnswered();
}

Asking::Asking(ReplyHandler handler, bool showsBusy) : wait_{.handler = std::move(handler), .showsBusy = showsBusy} {}

// While the client holds this wait, `wait_` keeps that of an `ask` around this one.
Asking::~Asking() {
    if (isHandedOver_) CWebClient::getInstance()->setSelector(std::move(wait_)).end();
}

Asking& Asking::whenAnswered(Callback<void()> job) {
    wait_.whenAnswered = std::move(job);
    return *this;
}

CWebClient* Asking::operator->() {
    CWebClient* client = CWebClient::getInstance();
    // Only the first use swaps the waits; a second swap would hand the outer wait back to the
    // client in mid-statement.
    if (std::exchange(isHandedOver_, true)) return client;
    // ReplyWait::end hides it again, which is why the flag travels with the wait.
    if (wait_.showsBusy) CPlatform::getInstance()->viewIndicate();
    wait_ = client->setSelector(std::move(wait_));
    return client;
}
