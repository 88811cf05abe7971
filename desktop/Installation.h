#pragma once

#include "localserver/LocalServers.h"

/// The game as it is installed on this machine: the files that ship with it, what it has stored and downloaded, and
/// servers of its own. Its addresses lead to them whatever the packaged settings say.
class Installation {
public:
    /// `pack` is what the resource builder has made. An empty or new data folder makes a first launch.
    Installation(const std::string& pack, const std::string& data);
    ~Installation();

    LocalServers servers;
};
