#pragma once

#include "Classes/net/wire/Command.h"

#include <functional>
#include <string_view>
#include <vector>

/// One call of a request method, and what the server must get.
struct RequestSample {
    Command command;
    std::function<void()> send;
    /// A record as its fields, each the width in bytes and the number: "8:77 1:3". A document as its text with ' for ",
    /// and @ for the account and the login key.
    std::string_view wire;
};

/// Of everything but the login. Gives the game state what these requests read.
std::vector<RequestSample> requestSamples();
