#pragma once

#include <string_view>

enum class Command : int;
struct HttpResponse;
struct ReplyWait;

/// Unpacks the server's answer, applies it to the game state by its case, and then ends the wait. The handler is not
/// called when the connection or the login is lost, and an answer that can't be read counts as that.
void httpGetData(Command command, const HttpResponse& response, ReplyWait wait);

/// The seven commands that load a friend's village, which alone write into his state.
bool belongsToVisit(Command command);

// ---- The end of a session. From then on all replies are dropped.

/// The restart message for a request that failed on its way, once.
void drawInternetErrorPopup(int httpStatus);
/// The restart message for a server that stays silent.
void drawFailRecvPopup();
/// The restart message with a result code. After `Result::LoggedInElsewhere` the game ends instead.
void showSessionEnd(int result, std::string_view pattern = "%s\n%02d code");
