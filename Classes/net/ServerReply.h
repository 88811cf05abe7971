#pragma once

#include "engine/base/Callback.h"
#include "engine/data/Value.h"

#include <string_view>

/// What the server answers to a request, for as long as its handler runs: a JSON document or a packed record.
struct ServerReply {
    Value document;
    std::string_view record;
};

/// Result 0 is success. A handler may take the result alone.
using ReplyHandler = Callback<void(int result, const ServerReply& reply)>;
