#pragma once

// What every file of request methods needs.
#include "Classes/net/CWebClient.h"
#include "Classes/net/wire/Command.h"
#include "Classes/net/wire/RequestDocument.h"
#include "Classes/net/wire/RequestRecord.h"

/// These queue a request together with the wait of the `ask` around it. The command table says which of the two a
/// command takes. `onSuccess` runs when the server answers with result 0, before the handler.
void SendDataPacket(Command command, const RequestRecord& record, std::function<void()> onSuccess = {});
/// While the abort message is shown, only the logout leaves.
void SendJsonPacket(Command command, const RequestDocument& document, std::function<void()> onSuccess = {});
/// A command that carries nothing of its own: as a record one zero byte, as a document the session alone.
void sendQuery(Command command);

/// "AccountID" and "LoginKey", then these members.
RequestDocument GetSendDoc(RequestDocument::Members members = {});

/// For a request that shows the busy indicator whoever asks: it is there until the next request has ended.
void showBusyUntilAnswered();
