#pragma once

#include "desktop/session/DataFolder.h"
#include "desktop/session/PlayOptions.h"
#include "localserver/LocalServers.h"

/// The game as it is installed on this machine: the files that ship with it, what it has stored and downloaded, and
/// servers of its own. Its addresses lead to them unless the options say otherwise.
class Installation {
public:
    /// `pack` is what the resource builder has made. Throws a `std::runtime_error` when the options can't be followed.
    Installation(const std::string& pack, const PlayOptions& options);
    ~Installation();

    DataFolder data;
    LocalServers servers;

private:
    void leadToOwnServers();
    void beginWithAccount(const std::string& name);
    void notePacksAsInstalled(const PlayOptions& options);
};
